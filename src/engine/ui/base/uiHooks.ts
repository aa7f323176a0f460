import type { MUINumberEdit } from './numberEdit';

/** What the controls ask of the game above them; the game puts its own functions here when it starts. */
export const UIHooks = {
  PlaySound(_name: string): void {},
  PanelShown(_name: string): void {},
  PanelHided(_name: string): void {},
  ShowKeypad(_field: MUINumberEdit): void {},
};
