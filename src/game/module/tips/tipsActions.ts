import type { MUIPanel } from '#engine/ui/base/panel';
import { SoundType } from '#game/base/sound/soundType';
import { EnumItemType as type } from '#game/data/enumItemType';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { Use } from '#game/module/backpack/useDispatch';
import type { StallGoodsInfo } from '#game/module/stall/stallMessages';
import { type ItemLike, ItemUtil } from '#game/utils/itemUtil';
import { HasItemSources } from './huoquTujingCueExt';
import type { PriceInfo } from './priceRow';

/** Returns the item for anything that names one. Items of the server have more details than a model id. */
export const ToItem = (itemLike: ItemLike): Item => {
  if (itemLike instanceof Item) return itemLike;
  return itemLike instanceof ItemInfo ? ItemUtil.ItemInfoToItem(itemLike) : ItemUtil.ItemIdToItem(itemLike.itemModelId);
};

/** What the button of an item card does. */
export interface TipsAction {
  title: string;
  /** Returns true if the card should stay open. */
  run(item: Item, tips: MUIPanel): unknown;
  /** True for actions that are rarely wanted. Their button is less noticeable. */
  isSecondary?: boolean;
}

const depotStoreType = 2;

const usableTypes: ReadonlySet<number> = new Set([
  type.GIFT,
  type.AUTOUSE,
  type.SCRIPT,
  type.ATTRIBUTE,
  type.ADDBUFF,
  type.SELECT_GIFT,
  type.Drug,
  type.TRANSFER,
]);

const wearAction: TipsAction = { title: '穿戴', run: (item) => Use(item) };
const useAction: TipsAction = {
  title: '使用',
  run: ({ itemModelId }, tips) => {
    const [item] = Mgr.backpack.GetItemsByMid(itemModelId);
    // A dialog that asks for the number would close together with the card.
    Mgr.uiMgr.HidePanel(tips);
    if (item) Use(item);
  },
};

const getAction: TipsAction = {
  title: '获取',
  run: ({ itemModelId }, tips) => {
    if (Mgr.uiMgr.IsPanelShowByName('HuoquTujingCueExt')) Mgr.uiMgr.HidePanelByType('HuoquTujingCueExt');
    else {
      const sourcesWindow = Mgr.uiMgr.ShowPanelByType('HuoquTujingCueExt');
      sourcesWindow.SetItemMid(itemModelId);
      sourcesWindow.SetDepend(tips);
    }
    return true;
  },
};

const takeOffAction: TipsAction = {
  title: '卸下',
  isSecondary: true,
  run: (item) => {
    const { q_type = 0, q_kind = 0 } = item.GetModel() ?? {};
    const growthLine = Mgr.resline.GetResTypeByEquipType(q_type);
    if (growthLine) Mgr.resequip.SendReqResourceEquipClearToGameMessage(growthLine, q_kind);
    else Mgr.equip.SendUnwearEquipMessage(item.itemId!, Mgr.backpack.GetBPEmptyGrid(), q_type);
  },
};

const storeAction: TipsAction = { title: '存入', run: ({ itemId }) => Mgr.store.SendReqBagToStoreMessage(itemId!) };
const fetchAction: TipsAction = { title: '取出', run: ({ itemId }) => Mgr.store.SendReqStoreToBagMessage(itemId!) };
const fetchFromDepotAction: TipsAction = {
  title: '取出',
  run: ({ itemId }) => {
    if (Mgr.backpack.GetEmptyGrid() > 0) Mgr.store.SendReqStoreToBagMessage(itemId!, 0, depotStoreType);
    else Mgr.tips.ShowNotice('角色背包剩余空间不足，无法取出');
  },
};

const sellAction: TipsAction = { title: '交出', run: ({ itemId }) => Mgr.shop.SendReqSellItemMessage(itemId!) };
const buyBackAction: TipsAction = { title: '取回', run: ({ itemId }) => Mgr.shop.SendReqRebuyMessage(itemId!) };

/** Lists the item on the market. `price` returns its last market price, for the dialog. */
export const createListAction = (price: () => PriceInfo | null): TipsAction => ({
  title: '上架',
  run: (item) => Mgr.stall.OpenListingDialog(item, price()),
});

export const createBuyAction = ({ playerId, goodsIndex, gold, iteminfo }: StallGoodsInfo): TipsAction => ({
  title: '购买',
  run: () => {
    if (gold > Mgr.player.mainPlayer.attributeData.gold) Mgr.uiMgr.ShowPanelByType('GoldCueExt');
    else {
      Mgr.stall.SendReqStallBuyMessage(playerId, goodsIndex, gold, iteminfo.num, iteminfo.itemId);
      Mgr.stall.RefreshGoods();
      Mgr.gameSoundMgr.PlaySound('coins', SoundType.UI);
    }
  },
});

export const createDelistAction = ({ iteminfo }: StallGoodsInfo): TipsAction => ({
  title: '下架',
  isSecondary: true,
  run: () => {
    if (Mgr.backpack.GetEmptyGrid() > 0) {
      Mgr.stall.SendReqStallDeleteGoodsMessage(iteminfo.itemId);
      Mgr.stall.RefreshGoods();
      return false;
    }
    Mgr.tips.ShowNotice('没有空位了');
    return true;
  },
});

const actionByGridType: Readonly<Record<number, TipsAction>> = {
  [GridTypeEnum.STORE]: fetchAction,
  [GridTypeEnum.STOREBACKPACK]: storeAction,
  [GridTypeEnum.XUNBAOSTORE]: fetchFromDepotAction,
  [GridTypeEnum.EQUIPWARED]: takeOffAction,
  [GridTypeEnum.RECYCLE]: sellAction,
  [GridTypeEnum.TEMPORARYBACK]: buyBackAction,
};

/** Returns the action for an item in the bag: to use or wear it, or to show the sources of a missing one. */
function BagAction(item: Item): TipsAction | null {
  const model = item.GetModel();
  if (!model) return null;
  const { q_type } = model;
  const isOwned = item.itemId ? Mgr.backpack.GetItemById(item.itemId) !== null : item.GetBackNum() > 0;
  if (isOwned && ItemUtil.IsEquip(q_type)) return item.itemId ? wearAction : null;
  if (isOwned) return usableTypes.has(q_type) ? useAction : null;
  return HasItemSources(model) ? getAction : null;
}

export const ActionFor = (item: Item, gridType: number): TipsAction | null =>
  gridType === GridTypeEnum.BACKPACK ? BagAction(item) : (actionByGridType[gridType] ?? null);
