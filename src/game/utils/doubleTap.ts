import { TimerUtil } from '#engine/utils/timerUtil';
import type { Node } from '#platform/node';

/** Longest time between the two taps. */
const maxDelayMs = 250;

/** Calls `_OnSingleTap` for a single tap and `_OnDoubleTap` for a double tap. */
export class DoubleTap<T extends Node> {
  private _timer: number | null = null;

  constructor(
    private readonly _OnSingleTap: (target: T) => void,
    private readonly _OnDoubleTap: (target: T) => void,
  ) {}

  HandleTap(target: T): void {
    if (this._timer !== null) {
      TimerUtil.ClearTimeout(this._timer);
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
