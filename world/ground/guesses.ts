const span = 60_000;
/** So many slips of the finger cost nothing; each further one makes answers later, up to the longest. */
const free = 8;
const step = 250;
const longest = 2000;
const mostKept = 10_000;

/** Counts wrong passwords: whoever guesses learns slowly, and whoever knows the right one comes in all the same. */
export class Guesses {
  private readonly wrong = new Map<string, number[]>();

  private recent(account: string, now: number): number[] {
    const times = (this.wrong.get(account) ?? []).filter((time) => now - time < span);
    if (times.length) this.wrong.set(account, times);
    else this.wrong.delete(account);
    return times;
  }

  /** Milliseconds by which the answer comes late, the right one as well: its haste would tell it. */
  delay(account: string, now = Date.now()): number {
    return Math.min(longest, step * Math.max(0, this.recent(account, now).length - free));
  }

  note(account: string, now = Date.now()): void {
    if (this.wrong.size > mostKept) for (const key of this.wrong.keys()) this.recent(key, now);
    this.wrong.set(account, [...this.recent(account, now), now].slice(-free - longest / step));
  }
}
