import { Refusal } from './refusal.ts';

interface Timer {
  owner: object | null;
  dueAt: number;
  callback: () => void;
}

/** Callbacks to be run later, checked at each tick. */
export class Timers {
  private pending: Timer[] = [];

  /** Calling the result cancels it. `cancelAllOf` cancels all of an owner's. */
  add(owner: object | null, dueAt: number, callback: () => void): () => void {
    const timer = { owner, dueAt, callback };
    this.pending.push(timer);
    return () => {
      this.pending = this.pending.filter((other) => other !== timer);
    };
  }

  cancelAllOf(owner: object): void {
    this.pending = this.pending.filter((timer) => timer.owner !== owner);
  }

  runDue(now: number): void {
    if (!this.pending.some(({ dueAt }) => dueAt <= now)) return;
    const due = this.pending.filter(({ dueAt }) => dueAt <= now).sort((a, b) => a.dueAt - b.dueAt);
    this.pending = this.pending.filter(({ dueAt }) => dueAt > now);
    for (const { callback } of due)
      try {
        callback();
      } catch (error) {
        if (!(error instanceof Refusal)) console.error(error);
      }
  }
}
