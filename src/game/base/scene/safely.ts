import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';

/** A part that fails doesn't keep the player from all that comes after it. */
export function Safely(what: string, act: () => void): void {
  try {
    act();
  } catch (error) {
    Fq.Error(ErrorText(`${what}:`, error));
  }
}
