import { Q_equip_holy } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';

export interface Price {
  model: number;
  num: number;
}

function PriceIn(text: string | null | undefined): Price | null {
  if (!text) return null;
  const [model, num] = JSON.parse(text) as number[];
  return { model, num };
}

export const IsShenZhuang = (model: number): Q_equip_holy | undefined => Q_equip_holy.Get(model);

/** What a divine piece can be raised to, and for how much. */
export function RaiseOf(model: number): { next: Q_item; cost: Price } | null {
  const row = Q_equip_holy.Get(model);
  const [next, cost] = [Q_item.Get(row?.q_item_get ?? 0), PriceIn(row?.q_item_cost)];
  return next && cost ? { next, cost } : null;
}

/** What is left of one that is taken apart. */
export const RemainsOf = (model: number): Price | null => PriceIn(Q_equip_holy.Get(model)?.q_item_add);
