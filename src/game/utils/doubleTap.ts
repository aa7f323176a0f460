import { TimerUtil } from '#engine/utils/timerUtil';
import type { Node } from '#platform/node';

/** Longest time between the two taps. */
const maxDelayMs = 250;

/** Calls `_OnSingleTap` for a single tap and `_OnDoubleTap` for a double tap. */
export class DoubleTap<T extends Node> {
  private _timer: number | null = null;
  private _lastTarget: T | null = null;

  constructor(
    private readonly _OnSingleTap: (target: T) => void,
    private readonly _OnDoubleTap: (target: T) => void,
    /** True if quick taps on two targets are no double tap. The first one is then ignored. */
    private readonly _needsSameTarget = false,
  ) {}

  HandleTap(target: T): void {
    const isSecondTap = this._timer !== null && (!this._needsSameTarget || target === this._lastTarget);
    this._lastTarget = target;
    TimerUtil.ClearTimeout(this._timer);
    if (isSecondTap) {
      this._timer = null;
      this._OnDoubleTap(target);
    } else
      this._timer = TimerUtil.SetTimeout(
        this,
        () => {
          this._timer = null;
          // Its window may have been closed meanwhile.
          if (target.isVisibleInScene) this._OnSingleTap(target);
        },
        maxDelayMs,
      );
  }
}
