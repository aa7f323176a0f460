/** What a blow leaves of both, in percent. */
export interface DuelStep {
  preL: number;
  preR: number;
  left: number;
  right: number;
}

const rounds = 5;
const wobble = 0.1;
const leastLoss = 0.2;

/** The end is known: five blows lead to it, the closer the fight, the more it costs the winner. */
export function calcFightResult(leftPower: number, rightPower: number, leftWin: boolean): DuelStep[] {
  const [weaker, stronger] = [leftPower, rightPower].sort((a, b) => a - b);
  const cost = leastLoss + (1 - leastLoss) * (stronger > 0 ? weaker / stronger : 1);
  const [lossL, lossR] = leftWin ? [cost, 1] : [1, cost];
  const draws = Array.from({ length: rounds - 1 }, () => (Math.random() * 2 - 1) * wobble);
  let [left, right] = [1, 1];
  const Percent = (life: number) => Math.max(0, Math.floor(life * 100 + 1e-6));
  return Array.from({ length: rounds }, (_, i) => {
    const share = (1 + (draws[i] ?? 0) - (draws[i - 1] ?? 0)) / rounds;
    const before = { preL: Percent(left), preR: Percent(right) };
    left -= lossL * share;
    right -= lossR * share;
    return { ...before, left: Percent(left), right: Percent(right) };
  });
}
