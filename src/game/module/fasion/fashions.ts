import type { Q_fashion } from '#game/data/bean/appearance';
import { ParseUtil } from '#game/utils/parseUtil';

/** Outfits with higher ids are weapons. Their looks have a hundred numbers for each sex. */
export const maxClothesId = 100;

/** What the button does with the shown item. */
export const EnumButtonType = {
  GOUMAI: 0,
  SHANGJIA: 1,
  XIAJIA: 2,
  SHIYONG: 3,
  CHUANDAI: 4,
  TUOXIA: 5,
  JIHUO: 6,
  HUOQU: 7,
  CUNRU: 8,
  QUCHU: 9,
  XIEXIA: 10,
  XUNBAOQUCHU: 11,
} as const;

export const IsWeapon = ({ q_id }: Q_fashion): boolean => q_id > maxClothesId;

/** Returns the item that activates the outfit, and how many are needed. The cell has a list of such pairs, or one. */
export function PriceOf({ q_activate_item }: Q_fashion): readonly [item: number, count: number] | undefined {
  const [item, count] = ParseUtil.ReadList<number | number[]>(q_activate_item).flat();
  return item ? [item, count] : undefined;
}

/** Returns the outfit's body for the profession: the female one has the next number. */
export const BodyFor = ({ q_art }: Q_fashion, job: number): number => Number(q_art) + 1 - (job % 2);

/** Returns the look as other players' clients know it. */
export const LookOf = (row: Q_fashion, job: number): number =>
  IsWeapon(row) ? maxClothesId * (2 - (job % 2)) + Number(row.q_art) : BodyFor(row, job);
