import { faultText, logError } from './log';

let waiting: (() => void)[] = [];

/** What comes from outside waits for its place in the frame, in the order in which it came. */
export function post(callback: () => void): void {
  waiting.push(callback);
}

/** What is posted meanwhile waits for the next frame, or two that answer each other would hold this one for ever. */
export function drain(): void {
  const batch = waiting;
  waiting = [];
  for (const callback of batch)
    try {
      callback();
    } catch (error) {
      logError(`delivery: ${faultText(error)}`);
    }
}
