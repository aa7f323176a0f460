interface Waiter {
  address: string;
  isWaiting: () => boolean;
  start: (hasPlace: boolean) => void;
  /** Starts only when no newer action of its address is waiting. */
  isPostponed: boolean;
}

/**
 * How many actions of an address start in the order of their arrival; others are postponed. With fewer, a new one could
 * be postponed itself when those of a flood come unevenly; with more, it would wait longer.
 */
const maxInOrder = 7;
const maxKnownAddresses = 1000;

/**
 * A semaphore: limits how many actions run at once. Under a flood of requests a new one still starts soon: the addresses
 * take turns, and within an address hundreds of others are postponed. Each request of the flood that is done brings
 * the next one, which comes after the new one.
 */
export class Semaphore {
  private queue: Waiter[] = [];
  private startedCount = 0;
  /** By address, the number of its latest turn; the address that had the latest one is the last. */
  private readonly latestTurns = new Map<string, number>();
  /** Places whose action is over and that aren't free yet. */
  private returnedPlaces = 0;
  private lastFreedAt = Number.NEGATIVE_INFINITY;

  /** Places become free one by one, at least `minIntervalMs` apart. */
  constructor(
    private freePlaces: number,
    private readonly minIntervalMs = 0,
  ) {}

  /** Null if the caller had given up when its turn came; then it takes no place. */
  async run<T>(action: () => Promise<T>, isWaiting = () => true, address = ''): Promise<T | null> {
    if (this.freePlaces) this.freePlaces--;
    else {
      const hasPlace = await new Promise<boolean>((start) =>
        this.queue.push({ address, isWaiting, start, isPostponed: false }),
      );
      if (!hasPlace) return null;
    }
    try {
      return await action();
    } finally {
      this.releasePlace();
    }
  }

  private releasePlace(): void {
    if (!this.minIntervalMs) this.startNext();
    else if (!this.returnedPlaces++) this.freeNextPlace();
  }

  /** Measures the interval from the last place that became free: after a stall, they don't all become free at once. */
  private freeNextPlace(): void {
    const waitMs = Math.max(0, this.lastFreedAt + this.minIntervalMs - performance.now());
    setTimeout(() => {
      this.lastFreedAt = performance.now();
      this.startNext();
      if (--this.returnedPlaces) this.freeNextPlace();
    }, waitMs).unref();
  }

  private startNext(): void {
    const waiting: Waiter[] = [];
    for (const one of this.queue)
      if (one.isWaiting()) waiting.push(one);
      else one.start(false);
    this.queue = waiting;
    if (!waiting.length) {
      this.freePlaces++;
      return;
    }
    const next = this.chooseNext();
    waiting.splice(waiting.indexOf(next), 1);
    this.recordTurn(next.address);
    next.start(true);
  }

  /** Returns the next action of the address that has waited longest for its turn. New addresses come first. */
  private chooseNext(): Waiter {
    const latestTurnOf = ({ address }: Waiter) => this.latestTurns.get(address) ?? 0;
    const { address } = this.queue.reduce((best, one) => (latestTurnOf(one) < latestTurnOf(best) ? one : best));
    const candidates = this.queue.filter((one) => one.address === address);
    const inOrder = candidates.filter(({ isPostponed }) => !isPostponed);
    // Those in the middle are postponed: the first have waited for their turn, and the last may be new players.
    const postponed = inOrder.splice(Math.ceil(maxInOrder / 2), inOrder.length - maxInOrder);
    for (const one of postponed) one.isPostponed = true;
    return inOrder[0] ?? candidates[0];
  }

  private recordTurn(address: string): void {
    const { latestTurns } = this;
    latestTurns.delete(address);
    latestTurns.set(address, ++this.startedCount);
    if (latestTurns.size > maxKnownAddresses) latestTurns.delete(latestTurns.keys().next().value!);
  }
}
