/** A flung list loses about two thirds of its speed in this time. */
const glideSeconds = 0.38;
/** Strength of the spring that pulls a list back from beyond its edge. */
const springRate = 13;
/** Beyond an edge the list follows the finger by half, and ever less. */
const overscrollShare = 0.5;
/** The speed of a fling is measured over about the last so many seconds of the drag. */
const flingSeconds = 0.04;
/** A finger that has rested longer than this doesn't fling the list. */
const maxRestSeconds = 0.08;
/** In points a second. A slower list stops. */
const minVelocity = 12;
/** Greatest speed at which a list runs beyond its edge, in views a second. */
const maxEdgeViews = 5;

/** Position and movement of a scrolling content in one direction, the same at any frame rate. Times are in seconds. */
export class ScrollAxis {
  position = 0;
  velocity = 0;
  min = 0;
  max = 0;
  /** Length of the visible part. */
  view = 0;
  canBounce = true;
  hasInertia = true;
  /** The position to which the finger has dragged the content, if it had no edges. */
  private _fingerPosition = 0;
  /** Distance and time of the last moments of the drag. */
  private _recentDistance = 0;
  private _recentSeconds = 0;
  private _lastMoveTime = 0;
  private _target = 0;
  private _secondsLeft = 0;

  get canMove(): boolean {
    return this.max > this.min;
  }

  private get _overscroll(): number {
    const { position, min, max } = this;
    return position < min ? position - min : position > max ? position - max : 0;
  }

  Clamp(position: number): number {
    return Math.max(this.min, Math.min(this.max, position));
  }

  Grab(now: number): void {
    const overscroll = this._overscroll;
    const size = this.view || 1;
    const shown = Math.min(Math.abs(overscroll), size * 0.9);
    const pulled = (shown * size) / ((size - shown) * overscrollShare);
    this._fingerPosition = this.position - overscroll + Math.sign(overscroll) * pulled;
    this.velocity = this._recentDistance = this._recentSeconds = this._secondsLeft = 0;
    this._lastMoveTime = now;
  }

  Drag(distance: number, now: number): void {
    const remainingShare = Math.exp((this._lastMoveTime - now) / flingSeconds);
    this._fingerPosition += distance;
    this._recentDistance = this._recentDistance * remainingShare + distance;
    this._recentSeconds = this._recentSeconds * remainingShare + now - this._lastMoveTime;
    this._lastMoveTime = now;
    const edge = this.Clamp(this._fingerPosition);
    const over = Math.abs(this._fingerPosition - edge) * overscrollShare;
    const size = this.view || 1;
    this.position = this.canBounce
      ? edge + (Math.sign(this._fingerPosition - edge) * over * size) / (over + size)
      : edge;
  }

  Release(now: number): void {
    const isFlung =
      this.hasInertia && this.canMove && now - this._lastMoveTime < maxRestSeconds && this._recentSeconds > 0;
    this.velocity = isFlung ? this._recentDistance / this._recentSeconds : 0;
  }

  /** Moves the content at once. A drag or an animation goes on from there. */
  JumpTo(position: number): void {
    const distance = this.Clamp(position) - this.position;
    this.position += distance;
    this._fingerPosition += distance;
    this._target = this.Clamp(this._target + distance);
  }

  /** Moves to a position within a time, or at once. */
  MoveTo(position: number, seconds = 0): void {
    this.velocity = 0;
    if (seconds <= 0) this.JumpTo(position);
    this._target = this.Clamp(position);
    this._secondsLeft = seconds;
  }

  /** Moves on from the target of the current movement. */
  MoveBy(distance: number, seconds: number): void {
    this.MoveTo((this._secondsLeft > 0 ? this._target : this.position) + distance, seconds);
  }

  /** Returns false when the content has stopped. */
  Step(dt: number): boolean {
    if (this._secondsLeft > 0) {
      const share = dt < this._secondsLeft ? 1 - (1 - dt / this._secondsLeft) ** 3 : 1;
      this.position += (this._target - this.position) * share;
      this._secondsLeft -= dt;
      return this._secondsLeft > 0;
    }
    const overscroll = this._overscroll;
    if (overscroll) return this._PullBack(overscroll, dt);
    if (!this.velocity) return false;
    const remainingShare = Math.exp(-dt / glideSeconds);
    this.position += this.velocity * glideSeconds * (1 - remainingShare);
    this.velocity *= remainingShare;
    if (this._overscroll) {
      const maxSpeed = this.canBounce ? this.view * maxEdgeViews : 0;
      this.position = this.Clamp(this.position);
      this.velocity = Math.max(-maxSpeed, Math.min(maxSpeed, this.velocity));
      return this._PullBack(0, dt);
    }
    if (Math.abs(this.velocity) < minVelocity) this.velocity = 0;
    return this.velocity !== 0;
  }

  /** A critically damped spring. */
  private _PullBack(over: number, dt: number): boolean {
    const edge = this.position - over;
    const springVelocity = this.velocity + springRate * over;
    const remainingShare = Math.exp(-springRate * dt);
    const next = (over + springVelocity * dt) * remainingShare;
    this.velocity = (this.velocity - springRate * springVelocity * dt) * remainingShare;
    if (Math.abs(next) < 0.5 && Math.abs(this.velocity) < minVelocity) {
      this.position = edge;
      this.velocity = 0;
      return false;
    }
    this.position = edge + next;
    return true;
  }
}
