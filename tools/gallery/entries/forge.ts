import { Long } from '#engine/net/long';
import type { MUIPanel } from '#engine/ui/base/panel';
import { EnumItemType } from '#game/data/enumItemType';
import { Mgr } from '#game/main/mgr';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { EquipRefineInfo, RefineSysInfo } from '#game/module/equiprefine/equipRefineMessages';
import type { JinglianRefineStoneExt } from '#game/module/equiprefine/jinglianRefineStoneExt';
import { GemInfo, GemItemInfo, ResSendGemAllInfoToClientMessage } from '#game/module/gem/gemMessages';
import type { XiangqianBagExt } from '#game/module/gem/xiangqianBagExt';
import type { XiangqianMainExt } from '#game/module/gem/xiangqianMainExt';
import type { DuanzaoPanelExt } from '#game/module/refining/duanzaoPanelExt';
import { DuanzaoTypeEnum as pages } from '#game/module/refining/forgePages';
import type { QianhuaMainExt } from '#game/module/refining/qianhuaMainExt';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import type { Entries } from '../page';
import { loadAtlas, loadItemIcons } from '../sampling';
import { gearItemIdOf, setUpPlayer } from './player';

const gemItemId = (kind: number, rank: number) => 4000 + kind * 100 + rank;
const bagItems = [
  [500_101, 36],
  [4401, 8],
  [4402, 12],
  ...[9, 7, 6, 5, 3, 2].map((rank) => [gemItemId(2, rank), rank]),
] as const;
/** The gems in each slot: the slot's number, then the ids of its gems. */
const gemsBySlot = [
  [0, gemItemId(1, 4), gemItemId(2, 6), gemItemId(3, 3)],
  [1, gemItemId(1, 5), gemItemId(3, 4)],
  [2, gemItemId(2, 2)],
  [3, gemItemId(1, 3)],
] as const;
const refiningInfo = new RefineSysInfo({
  sysType: EnumItemType.Equip,
  equipRefinelList: [new EquipRefineInfo({ equipLocation: 0, refinelList: [4402, 24, 4403, 10, 4401, 17] })],
});

async function openForge<Page extends MUIPanel>(page: number): Promise<Page> {
  await Promise.all([loadAtlas('other/duanzaolu'), loadAtlas('other/zhuangbei0'), loadItemIcons()]);
  setUpPlayer();
  const bag = bagItems.map(([itemModelId, num], i) => new ItemInfo({ itemId: new Long(i + 1), itemModelId, num }));
  Mgr.backpack.RecItemInfos(bag, 100);
  for (const sub of [1, 2, 3, 4, 5]) BtnGroupUtil.SetFunctionOpen(BtnGroupUtil.M_FORGR, sub);
  BtnGroupUtil.SetFunctionOpen(BtnGroupUtil.M_SHORTCUT, BtnGroupUtil.SHORT_SHUTONG);
  const gems = gemsBySlot.flatMap(([place, ...models]) => models.map((model) => ({ place, model })));
  const info = new GemInfo({
    itemType: EnumItemType.Equip,
    gemModelList: gems.map(({ model }) => new GemItemInfo({ gemModelId: model })),
    equipLocationList: gems.map(({ place }) => place),
  });
  Mgr.gem.RecvResSendGemAllInfoToClientMessage(new ResSendGemAllInfoToClientMessage({ gemInfos: [info] }));
  Mgr.equipRefine.RecvResEquipRefineAllInfoToClientMessage({ refineSysInfos: [refiningInfo] } as never);
  return Mgr.uiMgr.ShowPanelByType<DuanzaoPanelExt>('DuanzaoPanelExt').ChangePanel<Page>(page)!;
}

const forgeEntry = (page: number) => async () => {
  await openForge(page);
  return undefined;
};

export default {
  strengthen: forgeEntry(pages.EQUIP_UP),
  async success() {
    (await openForge<QianhuaMainExt>(pages.EQUIP_UP)).OnStrengthenResult(
      '强化成功！',
      true,
      new ItemInfo({ strenthenLv: 18 }),
    );
    return undefined;
  },
  async failure() {
    (await openForge<QianhuaMainExt>(pages.EQUIP_UP)).OnStrengthenResult(
      '强化失败！',
      false,
      new ItemInfo({ strenthenLv: 18 }),
    );
    return undefined;
  },
  /** Shows the strengthening page at the highest level that a sword for beginners allows. */
  async highestStrengthening() {
    const page = await openForge<QianhuaMainExt>(pages.EQUIP_UP);
    Mgr.equip.ChangEquip(EnumItemType.Equip, new ItemInfo({ itemModelId: gearItemIdOf(1, 0), strenthenLv: 5 }));
    page.SetData();
    return undefined;
  },
  /** Shows the forge for a book boy who wears nothing yet. */
  async bookBoyWithoutGear() {
    (await openForge<QianhuaMainExt>(pages.EQUIP_UP)).SetData(EnumItemType.Equip_Shutong);
    return undefined;
  },
  gems: forgeEntry(pages.EQUIP_INLAY),
  async sockets() {
    const page = await openForge<XiangqianMainExt>(pages.EQUIP_INLAY);
    Mgr.equip.ChangEquip(EnumItemType.Equip, new ItemInfo({ itemModelId: gearItemIdOf(4, 8), strenthenLv: 3 }));
    page.LayOutGrids();
    page.gridEquip5.ClickCallback(null as never);
    return undefined;
  },
  /** The item card of a piece with strengthening and gems. */
  async gearCard() {
    (await openForge<XiangqianMainExt>(pages.EQUIP_INLAY)).imgEffect.ClickCallback(null as never);
    return undefined;
  },
  refine: forgeEntry(pages.EQUIP_REFINE),
  async gemBag() {
    await openForge(pages.EQUIP_INLAY);
    Mgr.uiMgr.ShowPanelByType<XiangqianBagExt>('XiangqianBagExt').SetData(EnumItemType.Equip, 0, 2);
    return undefined;
  },
  async stone() {
    await openForge(pages.EQUIP_REFINE);
    Mgr.uiMgr.ShowPanelByType<JinglianRefineStoneExt>('JinglianRefineStoneExt').SetDate(8, 0, 2, EnumItemType.Equip);
    return undefined;
  },
  async materialSources() {
    await openForge(pages.EQUIP_UP);
    Mgr.uiMgr.ShowPanelByType('QianghuaMetrialGetRouteExt').SetItemById(500101);
    return undefined;
  },
} satisfies Entries;
