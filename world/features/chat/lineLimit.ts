/** Lines per 10 seconds on open channels and in private. */
export const maxLinesPer10Seconds = { open: 4, private: 12 };

/** A rate limit: at most `maxLines` lines in 10 seconds. */
export class LineLimit {
  private times: number[] = [];

  constructor(private readonly maxLines: number) {}

  isTooFast(now: number): boolean {
    return this.countRecent(now) >= this.maxLines;
  }

  isIdle(now: number): boolean {
    return !this.countRecent(now);
  }

  private countRecent(now: number): number {
    this.times = this.times.filter((time) => time > now - 10_000);
    return this.times.length;
  }

  countLine(now: number): void {
    this.times.push(now);
  }
}
