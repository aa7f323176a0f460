import { Action } from '#platform/action';
import type { Node } from '#platform/node';
import type { Sprite } from '#platform/sprite';
import type { DirAnimation } from './animationDataDir';

const more = -1;
/** Of a frame's time: sums of short steps fall short by less. */
const nearly = 1e-6;

/**
 * Turns the pictures of one direction on its sprite, once or for ever, and tells of each pass. One object serves its
 * sprite for life: what is told may begin another animation on it, or end it, before the step is over.
 */
export class FramePlay extends Action {
  private _animation!: DirAnimation;
  private _delay = 0;
  private _isForever = false;
  private _frame = 0;
  private _elapsed = 0;
  /** Until then nothing changes. */
  private _next = 0;
  private _round = 0;

  constructor(private readonly _onPassEnd: () => void) {
    super();
  }

  Set(animation: DirAnimation, delay: number, isForever: boolean): void {
    this._animation = animation;
    this._delay = delay;
    this._isForever = isForever;
    this._frame = 0;
    this._elapsed = this._next = 0;
    this._round++;
  }

  override start(target: Node): void {
    super.start(target);
    this._Show();
  }

  private _Show(): void {
    (this.target as Sprite).frame = this._animation.frames[this._frame] ?? null;
  }

  /** A long gap passes over whole rounds without telling of each. */
  advance(seconds: number): number {
    this._elapsed += seconds;
    this.idleSeconds = this._next - this._elapsed;
    if (this.idleSeconds > 0) return more;
    const { length } = this._animation.frames;
    const pass = length * this._delay;
    const isEnd = this._elapsed >= pass;
    if (isEnd && this._isForever) this._elapsed = pass > 0 ? this._elapsed % pass : 0;
    const frame = Math.min(length - 1, Math.floor(this._elapsed / this._delay + nearly));
    if (frame !== this._frame && frame >= 0) {
      this._frame = frame;
      this._Show();
    }
    this._next = (frame + 1 - nearly) * this._delay;
    this.idleSeconds = this._next - this._elapsed;
    if (!isEnd) return more;
    const round = this._round;
    this._onPassEnd();
    // What runs now may be another animation in this same object.
    return this._isForever || round !== this._round || this.isStopped ? more : 0;
  }

  clone(): FramePlay {
    const copy = new FramePlay(this._onPassEnd);
    copy.Set(this._animation, this._delay, this._isForever);
    return copy;
  }
}
