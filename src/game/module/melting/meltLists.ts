import { Q_item } from '#game/data/bean/items';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { MeltingExpOf } from '#game/module/refining/meltRules';
import { ItemUtil } from '#game/utils/itemUtil';

export interface MeltCandidate {
  /** -1 for a piece that is worse than the worn one, 0 for one that is as good. */
  index: number;
  item: Item;
}

/** What is no better than the piece that is worn in its place. Where nothing is worn, everything is of use. */
export function GetLowerEquip(): MeltCandidate[] {
  const list: MeltCandidate[] = [];
  for (const item of Mgr.backpack.GetItems()) {
    const model = Q_item.Get(item.itemModelId);
    if (!model || !ItemUtil.IsEquip(model.q_type) || !MeltingExpOf(model.q_id)) continue;
    if (!Mgr.equip.GetEquipByType(model.q_type, model.q_kind)) continue;
    const gain = ItemUtil.GetFightPowerFromCurrent(item);
    if (gain <= 0) list.push({ index: Math.sign(gain), item });
  }
  return list;
}

/** The same without what is precious: this goes into the fire unasked. */
export const FilterEquip = (): MeltCandidate[] =>
  GetLowerEquip().filter(({ item }) => ItemUtil.GetItemQuality(item) <= ItemUtil.ITEM_QT_ORANGE);
