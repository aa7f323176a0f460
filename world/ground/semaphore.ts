interface Waiter {
  address: string;
  isWaiting: () => boolean;
  start: (hasPlace: boolean) => void;
}

/** The newest and the second newest action of an address start by turns. */
const newestCount = 2;
const maxKnownAddresses = 1000;

/**
 * A semaphore: limits how many actions run at once. Under a flood of requests a new one still starts soon. The addresses
 * take turns. Within an address the newest two do: the newest alone would always be one of the flood, since each request
 * that is done brings the next.
 */
export class Semaphore {
  private queue: Waiter[] = [];
  private startedCount = 0;
  /** By address, the one that had the latest turn last: the number of that turn, and how many there were. */
  private readonly turns = new Map<string, { latest: number; count: number }>();
  private nextFreeAt = 0;

  /** Places become free one by one, at least `minIntervalMs` apart. */
  constructor(
    private freePlaces: number,
    private readonly minIntervalMs = 0,
  ) {}

  /** Null if the caller had given up when its turn came; then it takes no place. */
  async run<T>(action: () => Promise<T>, isWaiting = () => true, address = ''): Promise<T | null> {
    if (this.freePlaces) this.freePlaces--;
    else if (!(await new Promise<boolean>((start) => this.queue.push({ address, isWaiting, start })))) return null;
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

  /** Returns one of the newest two of the address that has waited longest for its turn. New addresses come first. */
  private chooseNext(): Waiter {
    const latestTurnOf = ({ address }: Waiter) => this.turns.get(address)?.latest ?? 0;
    const longestAgo = this.queue.reduce((least, one) => Math.min(least, latestTurnOf(one)), Number.POSITIVE_INFINITY);
    const candidates = this.queue.filter((one) => latestTurnOf(one) === longestAgo);
    const turn = this.turns.get(candidates[0].address)?.count ?? this.startedCount;
    return candidates.at(-1 - (turn % Math.min(newestCount, candidates.length)))!;
  }

  private recordTurn(address: string): void {
    const { turns } = this;
    const count = (turns.get(address)?.count ?? 0) + 1;
    turns.delete(address);
    turns.set(address, { latest: ++this.startedCount, count });
    if (turns.size > maxKnownAddresses) turns.delete(turns.keys().next().value!);
  }
}
