import type { Q_item_forge } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { EnumItemForgeType, GetAllItemForgeListByType } from './composeRules';
import { RaiseOf } from './divineRules';

const { EQUIP_PLAYER, EQUIP_SHUTONG } = EnumItemForgeType;

/** The recipe for one place: where men and women wear different things, for what the hero can wear. */
export function DivineRecipe(itemType: number, place: number): Q_item_forge | undefined {
  const rows = GetAllItemForgeListByType(itemType === EnumItemType.Equip ? EQUIP_PLAYER : EQUIP_SHUTONG);
  return rows.find(({ q_item_id }) => {
    const model = Q_item.Get(q_item_id);
    return model?.q_kind === place && ItemUtil.IsForJob(model);
  });
}

/** A worn divine piece, its price in the bag, and its bearer ready for the better one. */
export function IsShenZhuangCanUpgrade(piece: { itemModelId: number } | null | undefined): boolean {
  const raise = piece && RaiseOf(piece.itemModelId);
  if (!raise || Mgr.player.mainPlayer.attributeData.level < raise.next.q_level) return false;
  return Mgr.backpack.GetOwned(raise.cost.model) >= raise.cost.num;
}
