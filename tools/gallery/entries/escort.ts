import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { ResConvoyResultToClientMessage } from '#game/module/convoy/convoyMessages';
import { EscortNpcIds } from '#game/module/npc/escortNpcs';
import type { Entries } from '../page';
import { loadItemIcons } from '../sampling';
import map from './map';

const [rewardExperience, rewardMerit] = [186_000, 90];

const overVillage = (open: () => void) => async () => {
  const background = await map.village();
  await loadItemIcons();
  Mgr.convoy.leftTime = 2;
  open();
  return background;
};

export default {
  async choice() {
    await loadItemIcons();
    Mgr.convoy.leftTime = 2;
    Mgr.uiMgr.ShowPanelByType('HuSongPanelExt');
    return undefined;
  },
  cue: overVillage(() => Mgr.uiMgr.ShowPanelByType('HuSongCuePanelExt').UpdateInfoByModelId(EscortNpcIds()[1])),
  strip: overVillage(() => Mgr.uiMgr.ShowPanelByType('HusongTimeCueExt', PanelLayer.FIX).UpdateTime(756)),
  arrived: overVillage(() =>
    Mgr.uiMgr
      .ShowPanelByType('HuSongResultExt')
      .SetDataInfo(new ResConvoyResultToClientMessage({ type: 1, pro: 100, lefttime: 1 }), {
        exp: rewardExperience,
        gold: rewardMerit,
      }),
  ),
  failed: overVillage(() => Mgr.uiMgr.ShowPanelByType('HuSongDefeatedExt').SetTimes(1)),
} satisfies Entries;
