import { Q_lucky_draw_total } from '#game/data/bean/lotteries';
import { ParseUtil } from '#game/utils/parseUtil';

/** What the house adds to the festival's pool for each draw. */
export const poolEach = 100;

interface DrawPrices {
  /** The card that pays for a draw. */
  card: number;
  /** How many draws are offered at once, from the fewest. */
  times: readonly number[];
  /** For each of those. */
  cards: readonly number[];
  /** In place of one card. */
  gold: number;
}

/** The prices of a kind of draw. */
export function DrawPricesOf(kind: number): DrawPrices {
  const row = Q_lucky_draw_total.Get(kind);
  const items = ParseUtil.ReadJson<[times: number, model: number, num: number][]>(row?.q_item) ?? [];
  const costs = ParseUtil.ReadJson<[times: number, money: number, amount: number][]>(row?.q_currency_cost) ?? [];
  return {
    card: items[0]?.[1] ?? 0,
    times: items.map(([times]) => times),
    cards: items.map(([, , num]) => num),
    gold: costs[0]?.[2] ?? 0,
  };
}
