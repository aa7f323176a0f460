import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';

/** Runs `action` and only logs an error, so that what comes after it isn't skipped. */
export function RunSafely(description: string, action: () => void): void {
  try {
    action();
  } catch (error) {
    Fq.Error(ErrorText(`${description}:`, error));
  }
}
