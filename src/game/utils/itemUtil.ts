import type { MUIBackgroundImage } from '#engine/ui/base/backgroundImage';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { UIUtil } from '#engine/utils/uiUtil';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo, TempItemInfo } from '#game/module/backpack/backpackMessages';
import { FeatureUtil } from './featureUtil';

export const defaultIcon = 'public/image/00000/60.jpg';

/** What can be worn. */
const equipment: ReadonlySet<number> = new Set([
  EnumItemType.Equip,
  EnumItemType.Equip_Holy,
  EnumItemType.MountEquip,
  EnumItemType.GuangWuEquip,
  EnumItemType.GirlEquip,
  EnumItemType.BaoQiEquip,
  EnumItemType.FaqiEquip,
  EnumItemType.EQUIP_MARTIALARTS,
  EnumItemType.EQUIP_STEP,
  EnumItemType.EQUIP_ZHAOSHI,
  EnumItemType.EQUIP_JIANLING,
  EnumItemType.Equip_Shutong,
]);

/** Anything that names a model of the item table. */
export interface ItemLike {
  itemModelId: number;
}

export const ItemUtil = {
  ItemIdToItem(modelId: number | string, num?: number | null, bind = 0): Item {
    const item = new Item();
    item.itemModelId = Number(modelId);
    item.itemNum = num ?? 1;
    item.itemBind = bind;
    item.job = item.GetModel()?.q_job ?? 0;
    return item;
  },

  /** What somebody has. */
  ItemInfoToItem(info: ItemInfo): Item {
    const item = ItemUtil.ItemIdToItem(info.itemModelId, info.num, info.isbind);
    item.itemId = info.itemId;
    item.gridId = info.gridId;
    item.itemLevel = info.strenthenLv;
    item.reinLv = info.reincarnateLv;
    item.SetOverdueTime(info.lostTime);
    return item;
  },

  /** What the server shows or hands out. */
  TempItemInfoToItem(info: TempItemInfo): Item {
    const item = ItemUtil.ItemIdToItem(info.mod, info.num, info.isbind);
    item.itemId = info.itemId;
    item.SetOverdueTime(info.ltime);
    return item;
  },

  IsEquip: (type: number): boolean => equipment.has(type),

  GetItemQuality: ({ itemModelId }: ItemLike): number => Q_item.Get(itemModelId)?.q_default ?? 0,

  GetItemIcon(modelId: number): MUIBackgroundImage {
    const icon = Q_item.Get(modelId)?.q_tiny_icon;
    return UIUtil.GetIconByUrl(icon ? `itemicon/${icon}.png` : null, defaultIcon);
  },

  /** By how much the item is better than what is worn in its place. */
  GetFightPowerFromCurrent: (item: ItemLike): number =>
    FeatureUtil.Call(Mgr.equip, 'GetFightPowerFromCurrent', item) ?? 0,

  /** Everything about an item, and what can be done with it where it is. */
  ShowTips(item: ItemLike | null | undefined, gridType: number | null | undefined): void {
    const model = item && Q_item.Get(item.itemModelId);
    if (!model || gridType == null) return;
    const screen = FeatureUtil.Show(
      ItemUtil.IsEquip(model.q_type) ? 'EquipTipsPanelExt' : 'ItemTipsExt',
      PanelLayer.TOP,
    );
    FeatureUtil.Call(screen, 'Updatedata', item, gridType);
  },
};
