/** HP of the left and the right fighter in a round, in percent: `preL` and `preR` before it, the others after it. */
export interface DuelStep {
  preL: number;
  preR: number;
  left: number;
  right: number;
}

const roundCount = 5;
const maxLossVariation = 0.1;
const minWinnerLoss = 0.2;

/**
 * Divides a duel whose result is known into five rounds. The closer the combat powers, the more HP the winner loses.
 */
export function calcFightResult(leftPower: number, rightPower: number, leftWin: boolean): DuelStep[] {
  const [weaker, stronger] = [leftPower, rightPower].sort((a, b) => a - b);
  const winnerLoss = minWinnerLoss + (1 - minWinnerLoss) * (stronger > 0 ? weaker / stronger : 1);
  const [lossL, lossR] = leftWin ? [winnerLoss, 1] : [1, winnerLoss];
  const variations = Array.from({ length: roundCount - 1 }, () => (Math.random() * 2 - 1) * maxLossVariation);
  let [leftHpShare, rightHpShare] = [1, 1];
  const Percent = (hpShare: number) => Math.max(0, Math.floor(hpShare * 100 + 1e-6));
  return Array.from({ length: roundCount }, (_, i) => {
    const share = (1 + (variations[i] ?? 0) - (variations[i - 1] ?? 0)) / roundCount;
    const hpBefore = { preL: Percent(leftHpShare), preR: Percent(rightHpShare) };
    leftHpShare -= lossL * share;
    rightHpShare -= lossR * share;
    return { ...hpBefore, left: Percent(leftHpShare), right: Percent(rightHpShare) };
  });
}
