import type { Q_story } from '#game/data/bean/zones';
import { ParseUtil } from '#game/utils/parseUtil';

/** Every fifth wave of the experience dungeon has a reward for clearing it the first time. */
export const wavesPerFirstReward = 5;

/** Returns the price of another run. After as many runs as the list has prices, the last price stays. */
export function PriceOfRun({ q_cost_buy }: Q_story, boughtRuns: number): number {
  const prices = ParseUtil.ReadList<number[]>(q_cost_buy);
  return prices[Math.min(boughtRuns, prices.length - 1)]?.[0] ?? 0;
}
