import { EnumMoney } from '#game/data/attributeIds';
import { Q_resline_up } from '#game/data/bean/growthLines';
import type { PillTable } from './lineStrength';

/** Where a growth line stands: stars fill a layer, then the next one begins. */
export interface Step {
  layer: number;
  star: number;
}

export const KeyOf = (type: number, { layer, star }: Step): string => `${type}_${layer}_${star}`;
export const RowOf = (type: number, step: Step): Q_resline_up | undefined => Q_resline_up.Get(KeyOf(type, step));

/** None at the top of the line. */
export const StepAfter = (type: number, { layer, star }: Step): Step | undefined =>
  [
    { layer, star: star + 1 },
    { layer: layer + 1, star: 0 },
  ].find((step) => RowOf(type, step));

/** What a try takes: the first substitute of which there is enough, else the material itself. */
export function MaterialOf(row: Q_resline_up, CountOf: (model: number) => number): number {
  const substitutes: number[] = JSON.parse(row.q_replace_item || '[]');
  return substitutes.find((model) => CountOf(model) >= row.q_up_item_num) ?? row.q_up_item_id;
}

/** By their texts: pages ask again and again. */
const pillTables = new Map<string, PillTable>();

/** The potential pill and the transformation pill, each with the most that may be taken. */
export function PillsOf(row: Q_resline_up | undefined): PillTable {
  const text = row?.q_intensify_item || '[]';
  let pills = pillTables.get(text);
  if (!pills) {
    const [potential = [0, 0], change = [0, 0]] = JSON.parse(text);
    pills = [potential, change];
    pillTables.set(text, pills);
  }
  return pills;
}

/** What a shop asks for one of its offers; nothing if it has no such offer. */
export type PriceIn = (shop: number, offer: number) => number | undefined;

/** The shops for free gold, and for gold. */
const [freeShop, paidShop] = [2, 1];

/** In which money the material can be bought, and for how much a piece, as the shops have it: free gold first. */
export function PricesOf({ q_shop_data }: Q_resline_up, Ask: PriceIn): [money: number, price: number][] {
  const [free, paid]: number[] = JSON.parse(q_shop_data || '[]');
  const prices = [
    [EnumMoney.TIME_GOLD, Ask(freeShop, free)],
    [EnumMoney.GOLD, Ask(paidShop, paid)],
  ] as const;
  return prices.flatMap(([money, price]) => (price === undefined ? [] : [[money, price]]));
}

/** A skill grows up to this level. */
export const highestSkill = 10;
