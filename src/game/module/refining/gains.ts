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

/** Of numbers up to four digits, and of longer ones: two of them share a line with their difference. */
const [wide, narrow] = [0.72, 0.6];

export function ShowPower(digits: MUIImageLabel, power: number): void {
  digits.SetScale(power < 10_000 ? wide : narrow);
  digits.SetText(power);
}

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
  ShowPower(view.imgNow, power);
  ShowPower(view.imgNext, nextPower);
  view.labPowerGain.SetText(Difference(nextPower - power));
}
