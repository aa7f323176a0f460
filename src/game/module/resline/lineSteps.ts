import { EnumMoney } from '#game/data/attributeIds';
import { Q_resline_up } from '#game/data/bean/growthLines';
import { ParseUtil } from '#game/utils/parseUtil';
import type { PillTable } from './lineAttributes';

/** Progress of a growth line: the rank (`layer`), and the stars within it. After the last star the next rank begins. */
export interface LineStep {
  layer: number;
  star: number;
}

export const LineStepKey = (type: number, { layer, star }: LineStep): string => `${type}_${layer}_${star}`;
export const LineStepRow = (type: number, step: LineStep): Q_resline_up | undefined =>
  Q_resline_up.Get(LineStepKey(type, step));

/** Returns the next star or rank; undefined at the top of the line. Ranks needn't have a row without a star. */
export const NextStep = (type: number, { layer, star }: LineStep): LineStep | undefined =>
  [
    { layer, star: star + 1 },
    { layer: layer + 1, star: 0 },
    { layer: layer + 1, star },
  ].find((step) => LineStepRow(type, step));

/** Returns the item that a try uses: the first substitute of which there is enough, otherwise the material itself. */
export function LineMaterialOf(row: Q_resline_up, GetOwnedCount: (model: number) => number): number {
  const substitutes = ParseUtil.ReadList<number>(row.q_replace_item);
  return substitutes.find((model) => GetOwnedCount(model) >= row.q_up_item_num) ?? row.q_up_item_id;
}

/** Parsed pill tables by their texts, since pages ask for them again and again. */
const parsedPillTables = new Map<string, PillTable>();

/** Returns the potential pill and the transformation pill, each with the maximum that can be used. */
export function LinePillsOf(row: Q_resline_up | undefined): PillTable {
  const text = row?.q_intensify_item ?? '';
  let pills = parsedPillTables.get(text);
  if (!pills) {
    const [potential = [0, 0], change = [0, 0]] = ParseUtil.ReadList<PillTable[number]>(text);
    pills = [potential, change];
    parsedPillTables.set(text, pills);
  }
  return pills;
}

/** Returns the price of an offer in a shop; undefined if the shop hasn't got the offer. */
export type FindPrice = (shop: number, offer: number) => number | undefined;

const boundGoldShopId = 2;
const goldShopId = 1;

/** Returns the currencies that can buy the material, each with the price of one. Bound gold comes first. */
export function LineMaterialPrices(
  { q_shop_data }: Q_resline_up,
  findPrice: FindPrice,
): [money: number, price: number][] {
  const [boundOfferId, offerId] = ParseUtil.ReadList<number>(q_shop_data);
  const prices = [
    [EnumMoney.BIND_GOLD, findPrice(boundGoldShopId, boundOfferId)],
    [EnumMoney.GOLD, findPrice(goldShopId, offerId)],
  ] as const;
  return prices.flatMap(([money, price]) => (price === undefined ? [] : [[money, price]]));
}

/** Maximum level of a growth line's skills. */
export const maxLineSkillLevel = 10;
