import { Refusal } from './refusal.ts';

interface Due {
  owner: object | null;
  at: number;
  act: () => void;
}

/** Callbacks to be run later, checked at each tick. */
export class Timers {
  private list: Due[] = [];

  /** Calling the result cancels it. `forget` cancels all of an owner's. */
  add(owner: object | null, at: number, act: () => void): () => void {
    const due = { owner, at, act };
    this.list.push(due);
    return () => {
      this.list = this.list.filter((other) => other !== due);
    };
  }

  forget(owner: object): void {
    this.list = this.list.filter((due) => due.owner !== owner);
  }

  run(now: number): void {
    if (!this.list.some(({ at }) => at <= now)) return;
    const due = this.list.filter(({ at }) => at <= now).sort((a, b) => a.at - b.at);
    this.list = this.list.filter(({ at }) => at > now);
    for (const { act } of due)
      try {
        act();
      } catch (error) {
        if (!(error instanceof Refusal)) console.error(error);
      }
  }
}
