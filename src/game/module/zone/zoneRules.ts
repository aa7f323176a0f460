import type { Q_story } from '#game/data/bean/zones';

/** Returns the price of another run. `bought` is the number of runs bought today; the last price of the list stays. */
export function PriceOfRun({ q_cost_buy }: Q_story, bought: number): number {
  const prices = JSON.parse(q_cost_buy || '[]') as number[][];
  return prices[Math.min(bought, prices.length - 1)]?.[0] ?? 0;
}
