import type { Q_item_forge } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { IsItemComposableWithConfig } from './composeChecks';
import { EnumItemForgeType, GetAllItemForgeListByType } from './composeRules';
import { IsShenZhuang, UpgradeOf } from './divineRules';

const { EQUIP_PLAYER, EQUIP_SHUTONG } = EnumItemForgeType;

/** Returns the recipe for the divine piece of a slot: the first for the player's job, or else the first of all. */
export function FindDivineRecipe(itemType: number, slot: number): Q_item_forge | undefined {
  const rows = GetAllItemForgeListByType(itemType === EnumItemType.Equip ? EQUIP_PLAYER : EQUIP_SHUTONG);
  const slotRows = rows.filter(({ q_item_id }) => Q_item.Get(q_item_id)?.q_kind === slot);
  return slotRows.find(({ q_item_id }) => ItemUtil.IsForJob(Q_item.Get(q_item_id)!)) ?? slotRows[0];
}

/**
 * True if the player can make the piece now, can wear it, and gets more combat power from it. Only then the page has a
 * red dot.
 */
export function IsWorthMaking(recipe: Q_item_forge | undefined): boolean {
  if (!IsItemComposableWithConfig(recipe)) return false;
  const { q_id, q_level } = Q_item.Get(recipe!.q_item_id)!;
  return (
    Mgr.player.mainPlayer.attributeData.level >= q_level && ItemUtil.GetFightPowerFromCurrent({ itemModelId: q_id }) > 0
  );
}

/** True for a divine piece in the bag that is no better than the worn one. */
export const IsUnneededDivinePiece = (item: Item): boolean =>
  !!IsShenZhuang(item.itemModelId) && ItemUtil.GetFightPowerFromCurrent(item) <= 0;

/** True if the player has the materials and the level to upgrade a worn divine piece. */
export function IsShenZhuangCanUpgrade(piece: { itemModelId: number } | null | undefined): boolean {
  const upgrade = piece && UpgradeOf(piece.itemModelId);
  if (!upgrade?.cost || Mgr.player.mainPlayer.attributeData.level < upgrade.next.q_level) return false;
  return Mgr.backpack.GetOwnedAmount(upgrade.cost.model) >= upgrade.cost.num;
}
