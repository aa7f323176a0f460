import type { MUILabel } from '#engine/ui/base/label';
import type { MUIProgressBar } from '#engine/ui/base/progressBar';

type ComparedPower = readonly [words: MUILabel, bar: MUIProgressBar, power: number];

const aheadColor = 0xffdf94;
const behindColor = 0xcdbfa5;
const behindOpacity = 130;

/** Shows the combat power of two players as bars. The longer one is full, and its number is golden. */
export function ShowPowerComparison(other: ComparedPower, own: ComparedPower): void {
  const maxPower = Math.max(other[2], own[2]);
  for (const [powerLabel, bar, power] of [other, own]) {
    powerLabel.SetText(`战力：${Math.round(power)}`);
    const isAhead = power === maxPower && other[2] !== own[2];
    powerLabel.SetColor(isAhead ? aheadColor : behindColor);
    bar.setPercent(maxPower > 0 ? (100 * power) / maxPower : 0);
    bar.opacity = isAhead ? 255 : behindOpacity;
  }
  other[1].setDirection(1);
}
