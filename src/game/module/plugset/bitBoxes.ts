import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';

/** Tick boxes with the value or the bit that each stands for in one setting. */
export type BitBoxes = readonly (readonly [box: MUICheckBox, tag: number])[];

export const SetTicked = (box: MUICheckBox, isOn: number | boolean): void =>
  box.SetButtonState(isOn ? STATE_CHECK : STATE_UNCHECK);

export function TickBoxesByBits(boxes: BitBoxes, value: number): void {
  for (const [box, tag] of boxes) SetTicked(box, value & tag);
}

export function SetBoxCallback(boxes: BitBoxes, callback: (tag: number) => void): void {
  for (const [box, tag] of boxes) box.OnClick(() => callback(tag));
}
