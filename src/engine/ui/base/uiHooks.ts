import type { MUINumberEdit } from './numberEdit';

/** Something that the server has been asked for. */
export interface Question {
  /** In `touches.now()`: when its answer has come, or will have come at the latest. */
  answeredAt: number;
}

/** What the controls ask of the game above them; the game puts its own functions here when it starts. */
export const UIHooks = {
  PlaySound(_name: string): void {},
  PanelShown(_name: string): void {},
  PanelHided(_name: string): void {},
  ShowKeypad(_field: MUINumberEdit): void {},
  /** What the server has been asked for in the last seconds, the latest last. */
  Questions: (): readonly Question[] => [],
  /** Something is pressed that has asked for these before; none when it has heard. */
  Pressed(_questions: readonly Question[]): void {},
  /** What was pressed has asked for that. */
  Asked(_questions: readonly Question[]): void {},
  /** In seconds since 1970. */
  ServerTime: (): number => Date.now() / 1000,
  /** Seconds, as a player reads them. */
  TimeLeft: (seconds: number): string => String(seconds),
  /** What the player has of an item, or of money, whose numbers are below 0. */
  CountOf: (_model: number): number => 0,
  /** What something costs, beside what he has. */
  CostText: (_model: number, num: number, owned: number): string => `${owned}/${num}`,
};
