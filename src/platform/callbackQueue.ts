import { reportFault } from './log';

let posted: (() => void)[] = [];

/** Queues a callback for the end of the next `director.step`. Everything from outside the page arrives this way. */
export function post(callback: () => void): void {
  posted.push(callback);
}

/** Calls what has been posted. What is posted meanwhile waits for the next frame, or this one might never end. */
export function runPosted(): void {
  const batch = posted;
  posted = [];
  for (const callback of batch)
    try {
      callback();
    } catch (error) {
      reportFault('delivery', error);
    }
}
