/**
 * A semaphore: limits how many actions run at once. Of the waiting ones, the newest and the oldest start by turns, so
 * that a flood of requests locks nobody out.
 */
export class Semaphore {
  private readonly queue: { isWaiting: () => boolean; start: (isIn: boolean) => void }[] = [];
  private turns = 0;
  private nextFreeAt = 0;

  /** Places become free one by one, at least `minIntervalMs` apart. */
  constructor(
    private free: number,
    private readonly minIntervalMs = 0,
  ) {}

  /** Null if the caller had given up when its turn came; then it takes no place. */
  async run<T>(act: () => Promise<T>, isWaiting = () => true): Promise<T | null> {
    if (this.free) this.free--;
    else if (!(await new Promise<boolean>((start) => this.queue.push({ isWaiting, start })))) return null;
    try {
      return await act();
    } finally {
      this.leave();
    }
  }

  private leave(): void {
    const now = performance.now();
    this.nextFreeAt = Math.max(now, this.nextFreeAt + this.minIntervalMs);
    if (this.minIntervalMs) setTimeout(() => this.next(), this.nextFreeAt - now).unref();
    else this.next();
  }

  private next(): void {
    while (this.queue.length) {
      const one = (this.turns % 2 ? this.queue.shift() : this.queue.pop())!;
      const isIn = one.isWaiting();
      one.start(isIn);
      if (!isIn) continue;
      this.turns++;
      return;
    }
    this.free++;
  }
}
