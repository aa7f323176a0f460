import { Q_lucky_draw_total } from '#game/data/bean/lotteries';
import { ParseUtil } from '#game/utils/parseUtil';

/** Gold that the server adds to the festival's prize pool for each draw. */
export const poolGoldPerDraw = 100;

interface DrawPrices {
  /** The item that pays for a draw. */
  cardId: number;
  /** Number of cards for each number of draws that the screen offers, in ascending order. */
  cardCounts: readonly number[];
  /** Price in gold that replaces one card. */
  goldPerCard: number;
}

/** The prices of a kind of draw. */
export function DrawPricesOf(kind: number): DrawPrices {
  const row = Q_lucky_draw_total.Get(kind);
  const items = ParseUtil.ReadList<[times: number, model: number, num: number]>(row?.q_item);
  const costs = ParseUtil.ReadList<[times: number, money: number, amount: number]>(row?.q_currency_cost);
  return {
    cardId: items[0]?.[1] ?? 0,
    cardCounts: items.map(([, , num]) => num),
    goldPerCard: costs[0]?.[2] ?? 0,
  };
}
