/**
 * Lets so many through at once. Of those who wait, whoever has come last and whoever has waited longest go in by turns: a
 * crowd that comes again and again keeps nobody out.
 */
export class Door {
  private readonly waiting: { isThere: () => boolean; go: (isIn: boolean) => void }[] = [];
  private turns = 0;
  private freed = 0;

  /** Places become free again one by one, at least so many milliseconds apart. */
  constructor(
    private places: number,
    private readonly apart = 0,
  ) {}

  /** Null for who has gone before it was his turn; he takes no place. */
  async pass<T>(act: () => Promise<T>, isThere = () => true): Promise<T | null> {
    if (this.places) this.places--;
    else if (!(await new Promise<boolean>((go) => this.waiting.push({ isThere, go })))) return null;
    try {
      return await act();
    } finally {
      this.leave();
    }
  }

  private leave(): void {
    const now = performance.now();
    this.freed = Math.max(now, this.freed + this.apart);
    if (this.apart) setTimeout(() => this.next(), this.freed - now).unref();
    else this.next();
  }

  private next(): void {
    while (this.waiting.length) {
      const one = (this.turns % 2 ? this.waiting.shift() : this.waiting.pop())!;
      const isIn = one.isThere();
      one.go(isIn);
      if (!isIn) continue;
      this.turns++;
      return;
    }
    this.places++;
  }
}
