import { TimerUtil } from '#engine/utils/timerUtil';
import type { Node } from '#platform/node';

/** In milliseconds. */
const patience = 250;

/** A second tap in time acts on what it meets; one alone only looks at it. */
export class DoubleTap<T extends Node> {
  private _timer: number | null = null;

  constructor(
    private readonly _Look: (target: T) => void,
    private readonly _Act: (target: T) => void,
  ) {}

  Tap(target: T): void {
    if (this._timer !== null) {
      TimerUtil.ClearTimeout(this._timer);
      this._timer = null;
      this._Act(target);
    } else
      this._timer = TimerUtil.SetTimeout(
        this,
        () => {
          this._timer = null;
          // Its window may have been closed meanwhile.
          if (target.isVisibleInScene) this._Look(target);
        },
        patience,
      );
  }
}
