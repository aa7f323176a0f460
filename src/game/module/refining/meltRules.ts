import { Q_melt_attribute } from '#game/data/bean/forging';
import { Q_item } from '#game/data/bean/items';

/** Level of melting (熔炼), and the experience within this level. */
export interface MeltingProgress {
  level: number;
  exp: number;
}

const MeltingRowOf = (level: number) => Q_melt_attribute.Get(level);

/**
 * Returns the progress after melting for `gain` experience. At the top level the experience stops when its bar is full.
 */
export function AddMeltingExp({ level, exp }: MeltingProgress, gain: number): MeltingProgress {
  let left = exp + gain;
  while (MeltingRowOf(level + 1) && left >= MeltingRowOf(level)!.q_exp) left -= MeltingRowOf(level++)!.q_exp;
  return { level, exp: Math.min(left, MeltingRowOf(level)?.q_exp ?? 0) };
}

/** True if the top level is reached and its bar is full. */
export const IsMeltingMaxed = ({ level, exp }: MeltingProgress): boolean =>
  !MeltingRowOf(level + 1) && exp >= (MeltingRowOf(level)?.q_exp ?? 0);

/** Returns all experience from melting, including that of earlier levels. */
export const TotalMeltingExp = ({ level, exp }: MeltingProgress): number =>
  Q_melt_attribute.GetList().reduce((total, row) => total + (row.q_level < level ? row.q_exp : 0), exp);

/** Returns the experience for melting one piece; 0 if it can't be melted. */
export const MeltingExpOf = (model: number): number => Q_item.Get(model)?.q_melt_num ?? 0;
