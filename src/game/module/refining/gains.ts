import type { MUIImageLabel } from '#engine/ui/base/imageLabel';
import type { MUILabel } from '#engine/ui/base/label';
import { DuanzaoUtil } from '#game/utils/duanzaoUtil';

interface GainsView {
  labGainName: MUILabel;
  labNow: MUILabel;
  labNext: MUILabel;
  labGain: MUILabel;
  imgNow: MUIImageLabel;
  imgNext: MUIImageLabel;
  labPowerGain: MUILabel;
}

const digitsScale = 0.72;

const Difference = (gain: number) => (gain > 0 ? `+${gain}` : gain ? String(gain) : '');

/** What is gained from one model to another, or to the first of its kind, at the same strengthening. */
export function ShowGains(view: GainsView, before: number | null, after: number, level = 0): void {
  const next = DuanzaoUtil.GetAttributeV(after, level);
  const now = before ? DuanzaoUtil.GetAttributeV(before, level).value : 0;
  const nextPower = DuanzaoUtil.GetEquipFighting(after, level);
  const power = before ? DuanzaoUtil.GetEquipFighting(before, level) : 0;
  view.labGainName.SetText(next.str);
  view.labNow.SetText(now);
  view.labNext.SetText(next.value);
  view.labGain.SetText(Difference(next.value - now));
  for (const [digits, value] of [
    [view.imgNow, power],
    [view.imgNext, nextPower],
  ] as const) {
    digits.SetScale(digitsScale);
    digits.SetText(value);
  }
  view.labPowerGain.SetText(Difference(nextPower - power));
}
