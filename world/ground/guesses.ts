const windowMs = 60_000;
/** This many wrong passwords within the window cost nothing; each further one delays the answers by a step. */
const freeTries = 8;
const delayStepMs = 250;
const maxDelayMs = 2000;
const maxAccounts = 10_000;

/** Limits the rate of wrong passwords: guessing becomes slow, but the right password still works. */
export class Guesses {
  private readonly wrong = new Map<string, number[]>();

  private recent(account: string, now: number): number[] {
    const times = (this.wrong.get(account) ?? []).filter((time) => now - time < windowMs);
    if (times.length) this.wrong.set(account, times);
    else this.wrong.delete(account);
    return times;
  }

  /** Milliseconds to wait before any answer: if the right password were answered faster, that would give it away. */
  delay(account: string, now = Date.now()): number {
    return Math.min(maxDelayMs, delayStepMs * Math.max(0, this.recent(account, now).length - freeTries));
  }

  note(account: string, now = Date.now()): void {
    if (this.wrong.size > maxAccounts) for (const key of this.wrong.keys()) this.recent(key, now);
    this.wrong.set(account, [...this.recent(account, now), now].slice(-freeTries - maxDelayMs / delayStepMs));
  }
}
