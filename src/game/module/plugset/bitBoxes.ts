import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';

/** Tick boxes, each for a value or a bit of one setting. */
export type BitBoxes = readonly (readonly [box: MUICheckBox, tag: number])[];

export const Tick = (box: MUICheckBox, isOn: number | boolean): void =>
  box.SetButtonState(isOn ? STATE_CHECK : STATE_UNCHECK);

export function TickBits(boxes: BitBoxes, value: number): void {
  for (const [box, tag] of boxes) Tick(box, value & tag);
}

export function OnTicked(boxes: BitBoxes, Use: (tag: number) => void): void {
  for (const [box, tag] of boxes) box.OnClick(() => Use(tag));
}
