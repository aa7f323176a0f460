import { Mgr } from '#game/main/mgr';
import { GodArmDataInfo } from '#game/module/godarm/godarmMessages';
import { divinePage } from '#game/module/player/playerMarks';
import type { Entries } from '../page';
import { loadAtlas, loadItemIcons } from '../sampling';

export default {
  async fire() {
    await Promise.all([loadItemIcons(), loadAtlas('other/zhujiemian')]);
    for (const [godarmId, level, exp] of [
      [1, 2, 340],
      [2, 5, 100],
      [3, 0, 0],
      [4, 0, 0],
    ])
      Mgr.godarm.godArmDataInfoList.Put(godarmId, new GodArmDataInfo({ godarmId, level, exp }));
    Mgr.uiMgr.ShowPanelByType('PlayerPanelExt').ChangePage(divinePage);
  },
} satisfies Entries;
