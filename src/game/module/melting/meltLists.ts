import { Q_item } from '#game/data/bean/items';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { PiecePower } from '#game/utils/gearPower';
import { ItemUtil } from '#game/utils/itemUtil';
import { PieceOfInfo, PieceOfItem } from '#game/utils/wardrobe';

export interface MeltCandidate {
  /** -1: worse than the worn piece, 0: equal to it. */
  index: number;
  item: Item;
}

/**
 * Gear in the bag that isn't better than the piece worn in its slot, neither as it is nor with that piece's
 * strengthening. Gear for an empty slot isn't listed.
 */
export function GetLowerEquip(): MeltCandidate[] {
  const list: MeltCandidate[] = [];
  for (const item of Mgr.backpack.GetItems()) {
    const model = Q_item.Get(item.itemModelId);
    if (!model || !ItemUtil.IsEquip(model.q_type)) continue;
    const wornPiece = Mgr.equip.GetEquipByType(model.q_type, model.q_kind);
    if (!wornPiece || PiecePower(PieceOfItem(item)) > PiecePower(PieceOfInfo(wornPiece))) continue;
    const powerGain = ItemUtil.GetFightPowerFromCurrent(item);
    if (powerGain <= 0) list.push({ index: Math.sign(powerGain), item });
  }
  return list;
}

/** Returns the weaker pieces that aren't precious: these are melted without asking. */
export const FilterEquip = (): MeltCandidate[] =>
  GetLowerEquip().filter(({ item }) => ItemUtil.GetItemQuality(item) <= ItemUtil.ITEM_QT_ORANGE);
