import { Refusal } from './refusal.ts';

interface Timer {
  owner: object | null;
  dueAt: number;
  callback: () => void;
}

/** Callbacks to be run later, checked at each tick. */
export class Timers {
  private readonly pending = new Set<Timer>();

  /** Calling the result cancels it. `cancelAllOf` cancels all of an owner's. */
  add(owner: object | null, dueAt: number, callback: () => void): () => void {
    const timer = { owner, dueAt, callback };
    this.pending.add(timer);
    return () => void this.pending.delete(timer);
  }

  cancelAllOf(owner: object): void {
    for (const timer of this.pending) if (timer.owner === owner) this.pending.delete(timer);
  }

  runDue(now: number): void {
    const due: Timer[] = [];
    for (const timer of this.pending) if (timer.dueAt <= now) due.push(timer);
    for (const timer of due.sort((a, b) => a.dueAt - b.dueAt)) {
      // An earlier one may have cancelled it.
      if (!this.pending.delete(timer)) continue;
      try {
        timer.callback();
      } catch (error) {
        if (!(error instanceof Refusal)) console.error(error);
      }
    }
  }
}
