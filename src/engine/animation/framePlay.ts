import { Action } from '#platform/action';
import type { Node } from '#platform/node';
import type { Sprite } from '#platform/sprite';
import type { DirAnimation } from './animationDataDir';

/** The result of `advance` until the animation ends. */
const stillPlaying = -1;
/** In frames. Allows for rounding errors in summed times. */
const frameTolerance = 1e-6;

/**
 * Plays the frames of one direction on a sprite, once or in a loop, and calls back at the end of each pass. A sprite
 * uses one object for all its animations: the callback may start another with it, or stop it, while `advance` still
 * runs.
 */
export class FramePlay extends Action {
  private _animation!: DirAnimation;
  private _delay = 0;
  private _isForever = false;
  private _frame = 0;
  private _elapsed = 0;
  /** Elapsed seconds at which the next frame is due. */
  private _nextFrameAt = 0;
  /** Grows with each animation that is started. */
  private _playCount = 0;

  constructor(private readonly _onPassEnd: () => void) {
    super();
  }

  SetAnimation(animation: DirAnimation, delay: number, isForever: boolean): void {
    this._animation = animation;
    this._delay = delay;
    this._isForever = isForever;
    this._frame = 0;
    this._elapsed = this._nextFrameAt = 0;
    this._playCount++;
  }

  override start(target: Node): void {
    super.start(target);
    this._ShowFrame();
  }

  private _ShowFrame(): void {
    (this.target as Sprite).frame = this._animation.frames[this._frame] ?? null;
  }

  /** After a long gap, whole passes are skipped without a callback for each. */
  advance(seconds: number): number {
    this._elapsed += seconds;
    this.idleSeconds = this._nextFrameAt - this._elapsed;
    if (this.idleSeconds > 0) return stillPlaying;
    const { length: frameCount } = this._animation.frames;
    const passSeconds = frameCount * this._delay;
    const isEnd = this._elapsed >= passSeconds;
    if (isEnd && this._isForever) this._elapsed = passSeconds > 0 ? this._elapsed % passSeconds : 0;
    const frame = Math.min(frameCount - 1, Math.floor(this._elapsed / this._delay + frameTolerance));
    if (frame !== this._frame && frame >= 0) {
      this._frame = frame;
      this._ShowFrame();
    }
    this._nextFrameAt = (frame + 1 - frameTolerance) * this._delay;
    this.idleSeconds = this._nextFrameAt - this._elapsed;
    if (!isEnd) return stillPlaying;
    const playCount = this._playCount;
    this._onPassEnd();
    // The callback may have started another animation with this object.
    return this._isForever || playCount !== this._playCount || this.isStopped ? stillPlaying : 0;
  }

  clone(): FramePlay {
    const copy = new FramePlay(this._onPassEnd);
    copy.SetAnimation(this._animation, this._delay, this._isForever);
    return copy;
  }
}
