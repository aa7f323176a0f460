import type { Q_item_forge } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { IsItemComposableWithConfig } from './composeChecks';
import { EnumItemForgeType, GetAllItemForgeListByType } from './composeRules';
import { IsShenZhuang, RaiseOf } from './divineRules';

const { EQUIP_PLAYER, EQUIP_SHUTONG } = EnumItemForgeType;

/** The recipe for one place: where men and women wear different things, for what the hero can wear. */
export function DivineRecipe(itemType: number, place: number): Q_item_forge | undefined {
  const rows = GetAllItemForgeListByType(itemType === EnumItemType.Equip ? EQUIP_PLAYER : EQUIP_SHUTONG);
  return rows.find(({ q_item_id }) => {
    const model = Q_item.Get(q_item_id);
    return model?.q_kind === place && ItemUtil.IsForJob(model);
  });
}

/** Who can't wear it yet, or wears something as good already, needn't be told that he could make another. */
export function IsWorthMaking(recipe: Q_item_forge | undefined): boolean {
  if (!IsItemComposableWithConfig(recipe)) return false;
  const { q_id, q_level } = Q_item.Get(recipe!.q_item_id)!;
  return (
    Mgr.player.mainPlayer.attributeData.level >= q_level && ItemUtil.GetFightPowerFromCurrent({ itemModelId: q_id }) > 0
  );
}

/** A divine piece in the bag that is no better than the worn one. */
export const IsSpare = (item: Item): boolean =>
  !!IsShenZhuang(item.itemModelId) && ItemUtil.GetFightPowerFromCurrent(item) <= 0;

/** A worn divine piece, its price in the bag, and its bearer ready for the better one. */
export function IsShenZhuangCanUpgrade(piece: { itemModelId: number } | null | undefined): boolean {
  const raise = piece && RaiseOf(piece.itemModelId);
  if (!raise || Mgr.player.mainPlayer.attributeData.level < raise.next.q_level) return false;
  return Mgr.backpack.GetOwned(raise.cost.model) >= raise.cost.num;
}
