import type { Q_story } from '#game/data/bean/zones';

/** What one more run costs after so many that have been bought today; the last price holds on. */
export function PriceOfRun({ q_cost_buy }: Q_story, bought: number): number {
  const prices = JSON.parse(q_cost_buy || '[]') as number[][];
  return prices[Math.min(bought, prices.length - 1)]?.[0] ?? 0;
}
