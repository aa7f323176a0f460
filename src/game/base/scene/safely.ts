import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';

/** Runs `act` and only logs an error, so that what comes after it isn't skipped. */
export function Safely(what: string, act: () => void): void {
  try {
    act();
  } catch (error) {
    Fq.Error(ErrorText(`${what}:`, error));
  }
}
