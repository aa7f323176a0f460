/** How fast a flung list slows down, and how firmly an edge pulls back what lies beyond it: the greater, the firmer. */
const glideTime = 0.38;
const pull = 13;
/** Beyond an edge the list follows the finger by half, and ever less. */
const stretch = 0.5;
/** The last moments of a drag decide how fast it flies off. */
const memory = 0.04;
const rest = 0.08;
const slowest = 12;
/** How many views a second a list may be fast when it hits its edge: it shows a little of what is behind it, not much. */
const hardest = 5;

/** Where a scrolling content stands along one direction, and how it goes on by itself, at any frame rate. Times are in seconds. */
export class ScrollAxis {
  position = 0;
  velocity = 0;
  min = 0;
  max = 0;
  /** How much of the content is seen. */
  view = 0;
  isBouncing = true;
  isGliding = true;
  /** Where the finger has it, were there no edges. */
  private _held = 0;
  private _way = 0;
  private _time = 0;
  private _last = 0;
  private _goal = 0;
  private _left = 0;

  get canMove(): boolean {
    return this.max > this.min;
  }

  private get _beyond(): number {
    const { position, min, max } = this;
    return position < min ? position - min : position > max ? position - max : 0;
  }

  Clamp(position: number): number {
    return Math.max(this.min, Math.min(this.max, position));
  }

  Grab(now: number): void {
    const over = this._beyond;
    const size = this.view || 1;
    const away = Math.min(Math.abs(over), size * 0.9);
    this._held = this.position - over + Math.sign(over) * ((away * size) / ((size - away) * stretch));
    this.velocity = this._way = this._time = this._left = 0;
    this._last = now;
  }

  Drag(way: number, now: number): void {
    const keep = Math.exp((this._last - now) / memory);
    this._held += way;
    this._way = this._way * keep + way;
    this._time = this._time * keep + now - this._last;
    this._last = now;
    const edge = this.Clamp(this._held);
    const over = Math.abs(this._held - edge) * stretch;
    const size = this.view || 1;
    this.position = this.isBouncing ? edge + (Math.sign(this._held - edge) * over * size) / (over + size) : edge;
  }

  /** A finger that has rested before it left throws nothing. */
  Release(now: number): void {
    const isThrown = this.isGliding && this.canMove && now - this._last < rest && this._time > 0;
    this.velocity = isThrown ? this._way / this._time : 0;
  }

  /** The same is seen, but stands elsewhere now: whatever moves it, a finger or its own way, goes on from there. */
  Shift(position: number): void {
    const way = this.Clamp(position) - this.position;
    this.position += way;
    this._held += way;
    this._goal += way;
  }

  /** Moves there by itself; at once without a time. */
  Go(position: number, seconds = 0): void {
    this.velocity = 0;
    if (seconds <= 0) this.Shift(position);
    this._goal = this.Clamp(position);
    this._left = seconds;
  }

  /** From where it is going already. */
  Push(way: number, seconds: number): void {
    this.Go((this._left > 0 ? this._goal : this.position) + way, seconds);
  }

  /** False once it rests. */
  Step(dt: number): boolean {
    if (this._left > 0) {
      const share = dt < this._left ? 1 - (1 - dt / this._left) ** 3 : 1;
      this.position += (this._goal - this.position) * share;
      this._left -= dt;
      return this._left > 0;
    }
    const over = this._beyond;
    if (over) return this._PullBack(over, dt);
    if (!this.velocity) return false;
    const keep = Math.exp(-dt / glideTime);
    this.position += this.velocity * glideTime * (1 - keep);
    this.velocity *= keep;
    if (this._beyond) {
      const fastest = this.isBouncing ? this.view * hardest : 0;
      this.position = this.Clamp(this.position);
      this.velocity = Math.max(-fastest, Math.min(fastest, this.velocity));
      return this._PullBack(0, dt);
    }
    if (Math.abs(this.velocity) < slowest) this.velocity = 0;
    return this.velocity !== 0;
  }

  /** A spring that never swings over. */
  private _PullBack(over: number, dt: number): boolean {
    const edge = this.position - over;
    const rush = this.velocity + pull * over;
    const keep = Math.exp(-pull * dt);
    const next = (over + rush * dt) * keep;
    this.velocity = (this.velocity - pull * rush * dt) * keep;
    if (Math.abs(next) < 0.5 && Math.abs(this.velocity) < slowest) {
      this.position = edge;
      this.velocity = 0;
      return false;
    }
    this.position = edge + next;
    return true;
  }
}
