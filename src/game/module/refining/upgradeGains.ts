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

/** Scale of combat power with up to four digits, and of a longer one: two numbers and their difference share a line. */
const shortNumberScale = 0.72;
const longNumberScale = 0.6;

export function ShowPowerScaled(numberLabel: MUIImageLabel, power: number): void {
  numberLabel.SetScale(power < 10_000 ? shortNumberScale : longNumberScale);
  numberLabel.SetText(power);
}

const WithSign = (gain: number) => (gain > 0 ? `+${gain}` : gain ? String(gain) : '');

/**
 * Shows the attribute and the combat power of two item models and their differences. Without a model before, it
 * compares with zero. `level` is the strengthening of both.
 */
export function ShowUpgradeGains(view: GainsView, beforeModel: number | null, afterModel: number, level = 0): void {
  const next = DuanzaoUtil.GetAttributeV(afterModel, level);
  const now = beforeModel ? DuanzaoUtil.GetAttributeV(beforeModel, level).value : 0;
  const nextPower = DuanzaoUtil.GetEquipFighting(afterModel, level);
  const power = beforeModel ? DuanzaoUtil.GetEquipFighting(beforeModel, level) : 0;
  view.labGainName.SetText(next.str);
  view.labNow.SetText(now);
  view.labNext.SetText(next.value);
  view.labGain.SetText(WithSign(next.value - now));
  ShowPowerScaled(view.imgNow, power);
  ShowPowerScaled(view.imgNext, nextPower);
  view.labPowerGain.SetText(WithSign(nextPower - power));
}
