import type { Q_story } from '#game/data/bean/zones';

/** Returns the price of another run. After as many runs as the list has prices, the last price stays. */
export function PriceOfRun({ q_cost_buy }: Q_story, boughtRuns: number): number {
  const prices = JSON.parse(q_cost_buy || '[]') as number[][];
  return prices[Math.min(boughtRuns, prices.length - 1)]?.[0] ?? 0;
}
