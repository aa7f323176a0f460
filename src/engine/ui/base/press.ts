import type { Node } from '#platform/node';
import type { Widget } from './widget';

/** How often he has turned to something else in a window. */
const turns = new WeakMap<Widget, number>();
const TurnsOf = (window: Widget): number => turns.get(window) ?? 0;

/** By what a window was opened last, and how often that one's window had turned by then. */
const openers = new WeakMap<Widget, readonly [part: Node, turns: number]>();

let now: Press | null = null;

function Turn(window: Widget, except?: Widget): void {
  turns.set(window, TurnsOf(window) + 1);
  window.ForgetQuestions(except);
}

/**
 * One press, while it is heard. On a slow line nobody asks twice by tapping twice; but whoever has turned to another row,
 * rank or day meanwhile means that, here and in the windows that he opens from there.
 */
export class Press {
  private readonly _outer = now;
  private _part: Node;
  private _isWayIn = false;

  constructor(
    private readonly _widget: Widget,
    private readonly _window: Widget,
  ) {
    this._part = _widget;
    now = this;
  }

  /** It is that place of a list which has been pressed. */
  static IsAt(place: Node): void {
    if (now) now._part = place;
  }

  /** A window opens: by itself, or from elsewhere than the last time, it is about something else. */
  static Opens(window: Widget): void {
    if (now) {
      now._isWayIn = true;
      const opener = [now._part, TurnsOf(now._window)] as const;
      const last = openers.get(window);
      if (last?.[0] === opener[0] && last[1] === opener[1]) return;
      openers.set(window, opener);
    } else openers.delete(window);
    Turn(window);
  }

  Heard(): void {
    now = this._outer;
  }

  /** It has asked for nothing by itself: what he presses beside it is about that from now on. */
  Chooses(): void {
    if (!this._isWayIn) Turn(this._window, this._widget);
  }
}
