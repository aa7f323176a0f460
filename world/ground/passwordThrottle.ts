const wrongTriesWindowMs = 60_000;
/** This many wrong passwords within the window cost nothing; each further one delays the answers by a step. */
const maxFreeTries = 8;
const delayStepMs = 250;
const maxDelayMs = 2000;
const maxAccounts = 10_000;

/** Limits the rate of wrong passwords: guessing becomes slow, but the right password still works. */
export class PasswordThrottle {
  private readonly wrongPasswordTimes = new Map<string, number[]>();

  private recentWrongPasswordTimes(account: string, now: number): number[] {
    const times = (this.wrongPasswordTimes.get(account) ?? []).filter((time) => now - time < wrongTriesWindowMs);
    if (times.length) this.wrongPasswordTimes.set(account, times);
    else this.wrongPasswordTimes.delete(account);
    return times;
  }

  /** Milliseconds to wait before any answer: if the right password were answered faster, that would give it away. */
  delayMs(account: string, now = Date.now()): number {
    return Math.min(
      maxDelayMs,
      delayStepMs * Math.max(0, this.recentWrongPasswordTimes(account, now).length - maxFreeTries),
    );
  }

  recordWrongPassword(account: string, now = Date.now()): void {
    if (this.wrongPasswordTimes.size > maxAccounts)
      for (const key of this.wrongPasswordTimes.keys()) this.recentWrongPasswordTimes(key, now);
    this.wrongPasswordTimes.set(
      account,
      [...this.recentWrongPasswordTimes(account, now), now].slice(-maxFreeTries - maxDelayMs / delayStepMs),
    );
  }
}
