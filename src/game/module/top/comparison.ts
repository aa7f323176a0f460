import type { MUILabel } from '#engine/ui/base/label';
import type { MUIProgressBar } from '#engine/ui/base/progressBar';

type Side = readonly [words: MUILabel, bar: MUIProgressBar, power: number];

const [ahead, behind] = [0x3f7a2e, 0x2a2320];

/** The stronger one's bar is full, and his number green. */
export function ShowSides(other: Side, own: Side): void {
  const most = Math.max(other[2], own[2]);
  for (const [words, bar, power] of [other, own]) {
    words.SetText(`战力：${Math.round(power)}`);
    words.SetColor(power === most && other[2] !== own[2] ? ahead : behind);
    bar.setPercent(most > 0 ? (100 * power) / most : 0);
  }
}
