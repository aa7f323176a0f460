import { Long } from '#engine/net/long';
import { HuanhuaType } from '#game/data/huanhuaType';
import { Mgr } from '#game/main/mgr';
import { ItemInfo, ResItemInfosMessage } from '#game/module/backpack/backpackMessages';
import { IllusionDataInfo, IllusionInfo } from '#game/module/illusion/illusionMessages';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { patch } from '../../../test/patch.ts';
import type { Entries } from '../page';
import { loadAtlases } from '../sampling';
import { setUpPlayer } from './player';

const { TYPE_PET, TYPE_CLOAK } = HuanhuaType;

async function prepareLooks(ownedItemId: number): Promise<void> {
  await loadAtlases('ziyuanxian');
  setUpPlayer();
  const item = patch(new ItemInfo(), { itemId: new Long(1), itemModelId: ownedItemId, num: 1, gridId: 1 });
  Mgr.backpack.RecvResItemInfosMessage(new ResItemInfosMessage({ cellnum: 60, items: [item] }));
}

const ownedLooks = (illusionType: number, illusionShowId: number, ...ids: number[]) =>
  new IllusionDataInfo({
    illusionType,
    illusionShowId,
    illusionInfoList: ids.map(
      (illusionId) => new IllusionInfo({ illusionType, illusionId, skillInfo: new SkillInfo() }),
    ),
  });

export default {
  async pets() {
    await prepareLooks(6602);
    Mgr.uiMgr.ShowPanelByType('GenChongPanelExt').RefreshPanel(ownedLooks(TYPE_PET, 1, 1));
    return undefined;
  },
  async cloaks() {
    await prepareLooks(6502);
    const window = Mgr.uiMgr.ShowPanelByType('PifengPanelExt');
    window.RefreshPanel(ownedLooks(TYPE_CLOAK, 0, 1));
    window.looks.tableCellTouched(null as never, { index: 1 } as never);
    return undefined;
  },
} satisfies Entries;
