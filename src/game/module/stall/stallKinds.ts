import type { Q_item } from '#game/data/bean/items';
import { Q_vip } from '#game/data/bean/vip';
import { EnumItemType } from '#game/data/enumItemType';
import { gearLines, lineNames } from '#game/data/lineNames';

/** What the market sorts goods by: the big type, and within some the small one. */
export interface StallKind {
  label: string;
  maxType?: number;
  /** Small types where there is a big one, else big types. */
  parts: readonly (readonly [id: number, label: string])[];
}

/** In a request 0 is any, so weapons, whose place is 0, have a number of their own. */
const weapons = 99;
/** Whatever has no other place. */
const others = 1000;

export const stallKinds: readonly StallKind[] = [
  {
    label: '角色装备',
    maxType: EnumItemType.Equip,
    parts: [
      [weapons, '武器'],
      [1, '衣服'],
      [2, '护手'],
      [3, '头盔'],
      [4, '护腿'],
      [5, '鞋子'],
      [6, '护符·左'],
      [7, '护符·右'],
      [8, '戒指·左'],
      [9, '戒指·右'],
      [10, '宝物·倚天'],
      [11, '宝物·屠龙'],
      [12, '宝物·太极'],
      [13, '宝物·乾坤'],
    ],
  },
  {
    label: '资源装备',
    parts: gearLines.map((line) => [lineNames[line].gear, `${lineNames[line].name}装备`]),
  },
  {
    label: '宝石',
    maxType: EnumItemType.GEM,
    parts: [
      [1, '生命宝石'],
      [2, '攻击宝石'],
      [3, '防御宝石'],
    ],
  },
  { label: '材料', parts: [[EnumItemType.MATERIAL, '材料']] },
  { label: '其他', parts: [[others, '其他']] },
];

const named: ReadonlySet<number> = new Set(
  stallKinds.flatMap(({ maxType, parts }) => (maxType ? [maxType] : parts.map(([id]) => id))),
);

/** What the book boy wears lies with what makes him grow. */
const BigTypeOf = ({ q_type }: Q_item): number => {
  const type = q_type === EnumItemType.Equip_Shutong ? EnumItemType.GirlEquip : q_type;
  return named.has(type) ? type : others;
};

const SmallTypeOf = ({ q_type, q_kind, q_location }: Q_item): number =>
  q_type === EnumItemType.GEM ? q_location : q_kind || weapons;

export const IsOfKind = (model: Q_item, maxType: number, minType: number): boolean =>
  BigTypeOf(model) === maxType && (!minType || SmallTypeOf(model) === minType);

/** On each stall, and the most that one may ask. */
export const mostListings = 8;
export const highestPrice = 9_999_999;

/** Percent of each sale that the town keeps: who is no guest of honour pays as much as one of the first rank. */
export const TaxRateOf = (vip: number): number => Q_vip.Get(Math.max(1, vip))?.q_deal_tax_rate ?? 0;

export const TaxOf = (gold: number, vip: number): number => Math.floor((gold * TaxRateOf(vip)) / 100);
