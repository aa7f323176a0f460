import { Q_melt_attribute } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';

export interface Melting {
  level: number;
  /** Within the level. */
  exp: number;
}

const RowOf = (level: number) => Q_melt_attribute.Get(level);

/** Who has reached the top stays there with a full measure. */
export function Melted({ level, exp }: Melting, gain: number): Melting {
  let left = exp + gain;
  while (RowOf(level + 1) && left >= RowOf(level)!.q_exp) left -= RowOf(level++)!.q_exp;
  return { level, exp: Math.min(left, RowOf(level)?.q_exp ?? 0) };
}

/** Nothing more can come of melting. */
export const IsFull = ({ level, exp }: Melting): boolean => !RowOf(level + 1) && exp >= (RowOf(level)?.q_exp ?? 0);

/** All that was ever melted. */
export const TotalOf = ({ level, exp }: Melting): number =>
  Q_melt_attribute.GetList().reduce((total, row) => total + (row.q_level < level ? row.q_exp : 0), exp);

/** What one piece is worth in the fire; 0 for what doesn't melt. */
export const MeltValueOf = (model: number): number => Q_item.Get(model)?.q_melt_num ?? 0;
