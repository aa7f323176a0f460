import type { Q_fashion } from '#game/data/bean/appearance';
import { ParseUtil } from '#game/utils/parseUtil';

/** Weapons have numbers above those of clothes, and a hundred for each sex. */
export const firstWeapon = 100;

/** What a button does to the thing that is shown. */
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

export const IsWeapon = ({ q_id }: Q_fashion): boolean => q_id > firstWeapon;

/** The first item that brings it to life, and how many of it. */
export const PriceOf = ({ q_activate_item }: Q_fashion): readonly [item: number, count: number] | undefined =>
  (ParseUtil.ReadJson<[number, number][]>(q_activate_item) ?? [])[0];

/** His body in it; hers has the next number. */
export const BodyIn = ({ q_art }: Q_fashion, job: number): number => Number(q_art) + 1 - (job % 2);

/** As everybody sees it: clothes by their body, weapons a hundred for each sex. */
export const LookOf = (row: Q_fashion, job: number): number =>
  IsWeapon(row) ? firstWeapon * (2 - (job % 2)) + Number(row.q_art) : BodyIn(row, job);
