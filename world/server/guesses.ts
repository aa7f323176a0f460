const span = 60_000;
const mostWrong = { account: 8, address: 60 } as const;
const mostKept = 10_000;

/** Counts wrong passwords: whoever keeps guessing has to wait, and nobody else does. */
export class Guesses {
  private readonly wrong = new Map<string, number[]>();

  private recent(key: string, now: number): number[] {
    const times = (this.wrong.get(key) ?? []).filter((time) => now - time < span);
    if (times.length) this.wrong.set(key, times);
    else this.wrong.delete(key);
    return times;
  }

  isTooMany(address: string, account: string, now = Date.now()): boolean {
    const { length: here } = this.recent(`${address} ${account}`, now);
    return here >= mostWrong.account || this.recent(address, now).length >= mostWrong.address;
  }

  note(address: string, account: string, now = Date.now()): void {
    if (this.wrong.size > mostKept) for (const key of this.wrong.keys()) this.recent(key, now);
    for (const key of [`${address} ${account}`, address]) this.wrong.set(key, [...this.recent(key, now), now]);
  }
}
