import { Refusal } from './refusal.ts';

interface Timer {
  owner: object | null;
  at: number;
  act: () => void;
}

/** Callbacks to be run later, checked at each tick. */
export class Timers {
  private pending: Timer[] = [];

  /** Calling the result cancels it. `cancelAllOf` cancels all of an owner's. */
  add(owner: object | null, at: number, act: () => void): () => void {
    const due = { owner, at, act };
    this.pending.push(due);
    return () => {
      this.pending = this.pending.filter((other) => other !== due);
    };
  }

  cancelAllOf(owner: object): void {
    this.pending = this.pending.filter((due) => due.owner !== owner);
  }

  runDue(now: number): void {
    if (!this.pending.some(({ at }) => at <= now)) return;
    const due = this.pending.filter(({ at }) => at <= now).sort((a, b) => a.at - b.at);
    this.pending = this.pending.filter(({ at }) => at > now);
    for (const { act } of due)
      try {
        act();
      } catch (error) {
        if (!(error instanceof Refusal)) console.error(error);
      }
  }
}
