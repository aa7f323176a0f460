import { Q_equip_holy } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';
import { ParseUtil } from '#game/utils/parseUtil';

/** A number of items of one model. */
export interface ItemAmount {
  model: number;
  num: number;
}

function ParseItemAmount(text: string | null | undefined): ItemAmount | null {
  const [model, num] = ParseUtil.ReadList<number>(text);
  return num === undefined ? null : { model, num };
}

export const IsShenZhuang = (model: number): Q_equip_holy | undefined => Q_equip_holy.Get(model);

/**
 * Returns the piece that a divine piece can be upgraded to, and the price if the table names one. Null if it can't be
 * upgraded.
 */
export function UpgradeOf(model: number): { next: Q_item; cost: ItemAmount | null } | null {
  const row = Q_equip_holy.Get(model);
  const next = Q_item.Get(row?.q_item_get ?? 0);
  return next ? { next, cost: ParseItemAmount(row?.q_item_cost) } : null;
}

/** Returns the material that dismantling a divine piece gives back. */
export const DismantleYieldOf = (model: number): ItemAmount | null =>
  ParseItemAmount(Q_equip_holy.Get(model)?.q_item_add);
