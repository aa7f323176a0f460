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
import { HasWays } from './huoquTujingCueExt';
import type { PriceInfo } from './priceRow';

/** Whatever names an item can be shown; a record tells more of it than a bare model. */
export const ItemOf = (given: ItemLike): Item => {
  if (given instanceof Item) return given;
  return given instanceof ItemInfo ? ItemUtil.ItemInfoToItem(given) : ItemUtil.ItemIdToItem(given.itemModelId);
};

/** What can be done with a thing where it is. */
export interface TipsAction {
  title: string;
  /** True when the tips are still needed. */
  Act(item: Item, tips: MUIPanel): unknown;
  /** Nobody longs to do it. */
  isQuiet?: boolean;
}

const depot = 2;

const usable: ReadonlySet<number> = new Set([
  type.GIFT,
  type.AUTOUSE,
  type.SCRIPT,
  type.ATTRIBUTE,
  type.ADDBUFF,
  type.SELECT_GIFT,
  type.Drug,
  type.TRANSFER,
]);

const wear: TipsAction = { title: '穿戴', Act: (item) => Use(item) };
const wearStrange: TipsAction = { ...wear, title: '职业不符' };
const use: TipsAction = {
  title: '使用',
  Act: ({ itemModelId }) => {
    const [first] = Mgr.backpack.GetItemsByMid(itemModelId);
    if (first) Use(first);
  },
};

const get: TipsAction = {
  title: '获取',
  Act: ({ itemModelId }, tips) => {
    if (Mgr.uiMgr.IsPanelShowByName('HuoquTujingCueExt')) Mgr.uiMgr.HidePanelByType('HuoquTujingCueExt');
    else {
      const ways = Mgr.uiMgr.ShowPanelByType('HuoquTujingCueExt');
      ways.SetItemMid(itemModelId);
      ways.SetDepend(tips);
    }
    return true;
  },
};

const takeOff: TipsAction = {
  title: '卸下',
  isQuiet: true,
  Act: (item) => {
    const { q_type = 0, q_kind = 0 } = item.GetModel() ?? {};
    const line = Mgr.resline.GetResTypeByEquipType(q_type);
    if (line) Mgr.resequip.SendReqResourceEquipClearToGameMessage(line, q_kind);
    else if (Mgr.backpack.GetEmptyGrid() > 0)
      Mgr.equip.SendUnwearEquipMessage(item.itemId!, Mgr.backpack.GetBPEmptyGrid(), q_type);
    else Mgr.tips.ShowNotice('没有空位了');
  },
};

const store: TipsAction = { title: '存入', Act: ({ itemId }) => Mgr.store.SendReqBagToStoreMessage(itemId!) };
const fetch: TipsAction = { title: '取出', Act: ({ itemId }) => Mgr.store.SendReqStoreToBagMessage(itemId!) };
const fetchFind: TipsAction = {
  title: '取出',
  Act: ({ itemId }) => {
    if (Mgr.backpack.GetEmptyGrid() > 0) Mgr.store.SendReqStoreToBagMessage(itemId!, 0, depot);
    else Mgr.tips.ShowNotice('角色背包剩余空间不足，无法取出');
  },
};

const leave: TipsAction = { title: '交出', Act: ({ itemId }) => Mgr.shop.SendReqSellItemMessage(itemId!) };
const haveBack: TipsAction = { title: '取回', Act: ({ itemId }) => Mgr.shop.SendReqRebuyMessage(itemId!) };

/** The last price goes with it to where the new one is set. */
export const offer = (price: () => PriceInfo | null): TipsAction => ({
  title: '上架',
  Act: (item) => Mgr.stall.OpenListingDialog(item, price()),
});

export const buy = ({ playerId, goodsIndex, gold, iteminfo }: StallGoodsInfo): TipsAction => ({
  title: '购买',
  Act: () => {
    if (gold > Mgr.player.mainPlayer.attributeData.gold) Mgr.uiMgr.ShowPanelByType('GoldCueExt');
    else {
      Mgr.stall.SendReqStallBuyMessage(playerId, goodsIndex, gold, iteminfo.num, iteminfo.itemId);
      Mgr.stall.RefreshGoods();
      Mgr.gameSoundMgr.PlaySound('coins', SoundType.UI);
    }
  },
});

export const withdraw = ({ iteminfo }: StallGoodsInfo): TipsAction => ({
  title: '下架',
  isQuiet: true,
  Act: () => {
    if (Mgr.backpack.GetEmptyGrid() > 0) {
      Mgr.stall.SendReqStallDeleteGoodsMessage(iteminfo.itemId);
      Mgr.stall.RefreshGoods();
      return false;
    }
    Mgr.tips.ShowNotice('没有空位了');
    return true;
  },
});

const byPlace: Readonly<Record<number, TipsAction>> = {
  [GridTypeEnum.STORE]: fetch,
  [GridTypeEnum.STOREBACKPACK]: store,
  [GridTypeEnum.XUNBAOSTORE]: fetchFind,
  [GridTypeEnum.EQUIPWARED]: takeOff,
  [GridTypeEnum.RECYCLE]: leave,
  [GridTypeEnum.TEMPORARYBACK]: haveBack,
};

/** What the bag holds is used or worn; of what it lacks one may ask where to get it. */
function InBag(item: Item): TipsAction | null {
  const model = item.GetModel();
  if (!model) return null;
  const { q_type } = model;
  const isHeld = item.itemId ? Mgr.backpack.GetItemById(item.itemId) !== null : item.GetBackNum() > 0;
  if (isHeld && ItemUtil.IsEquip(q_type)) return item.itemId ? (ItemUtil.IsForJob(model) ? wear : wearStrange) : null;
  if (isHeld) return usable.has(q_type) ? use : null;
  return HasWays(model) ? get : null;
}

export const ActionAt = (item: Item, gridType: number): TipsAction | null =>
  gridType === GridTypeEnum.BACKPACK ? InBag(item) : (byPlace[gridType] ?? null);
