import type { MUINumberEdit } from './numberEdit';

/** A request that was sent to the server. */
export interface SentRequest {
  /** In `touches.now()`. */
  readonly sentAt: number;
}

/** Functions that the controls need from the game, which replaces them when it starts. */
export const UIHooks = {
  PlaySound(_name: string): void {},
  PanelHided(_name: string): void {},
  ShowKeypad(_field: MUINumberEdit): void {},
  /** The requests of the last seconds, the latest last. */
  SentRequests: (): readonly SentRequest[] => [],
  /** Called with the requests that a click has sent. */
  OnClicked(_requests: readonly SentRequest[]): void {},
  /** After a lost connection: repeats requests of a window, unless the player has asked for something else since. */
  SendAgain(_requests: readonly SentRequest[]): void {},
  /** How long the server's answers take. */
  RoundTripMs: () => 0,
  /** In seconds since 1970. */
  ServerTime: (): number => Date.now() / 1000,
  /** Seconds, as a player reads them. */
  FormatTimeLeft: (seconds: number): string => String(seconds),
  /** What the player has of an item, or of money, whose numbers are below 0. */
  OwnedCount: (_model: number): number => 0,
  /** Text for a price beside the amount that the player has. */
  FormatCost: (_model: number, num: number, owned: number): string => `${owned}/${num}`,
};

/** Calls a function, and returns the requests that it has sent. */
export function CollectRequests(SendRequests: () => void): readonly SentRequest[] {
  const earlierRequests = UIHooks.SentRequests();
  SendRequests();
  return UIHooks.SentRequests().filter((request) => !earlierRequests.includes(request));
}
