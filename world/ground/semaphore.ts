/**
 * A semaphore: limits how many actions run at once. Of the waiting ones, the newest and the oldest start by turns, so
 * that a flood of requests locks nobody out.
 */
export class Semaphore {
  private readonly queue: { isWaiting: () => boolean; start: (hasPlace: boolean) => void }[] = [];
  private startedCount = 0;
  private nextFreeAt = 0;

  /** Places become free one by one, at least `minIntervalMs` apart. */
  constructor(
    private freePlaces: number,
    private readonly minIntervalMs = 0,
  ) {}

  /** Null if the caller had given up when its turn came; then it takes no place. */
  async run<T>(action: () => Promise<T>, isWaiting = () => true): Promise<T | null> {
    if (this.freePlaces) this.freePlaces--;
    else if (!(await new Promise<boolean>((start) => this.queue.push({ isWaiting, start })))) return null;
    try {
      return await action();
    } finally {
      this.releasePlace();
    }
  }

  private releasePlace(): void {
    const now = performance.now();
    this.nextFreeAt = Math.max(now, this.nextFreeAt + this.minIntervalMs);
    if (this.minIntervalMs) setTimeout(() => this.startNext(), this.nextFreeAt - now).unref();
    else this.startNext();
  }

  private startNext(): void {
    while (this.queue.length) {
      const waiter = (this.startedCount % 2 ? this.queue.shift() : this.queue.pop())!;
      const hasPlace = waiter.isWaiting();
      waiter.start(hasPlace);
      if (!hasPlace) continue;
      this.startedCount++;
      return;
    }
    this.freePlaces++;
  }
}
