import type { Node } from '#platform/node';
import type { Widget } from './widget';

/** How often the selection in each window has changed. */
const selectionCounts = new WeakMap<Widget, number>();
const SelectionCountOf = (window: Widget): number => selectionCounts.get(window) ?? 0;

/** The button or row that opened each window last, and the selection count of its own window at that time. */
const openers = new WeakMap<Widget, readonly [source: Node, selectionCount: number]>();

let current: Press | null = null;

/** Lets all buttons of the window, except one, send requests again that are still unanswered. */
function SelectionChanged(window: Widget, except?: Widget): void {
  selectionCounts.set(window, SelectionCountOf(window) + 1);
  window.ForgetRequests(except);
}

/**
 * One click, while its callback runs. On a slow connection, a second tap must not send the same request again: the
 * button ignores it until the server has answered. But after the player has selected another row, rank or day, the same
 * button means something else, in this window and in those opened from it.
 */
export class Press {
  private readonly _outer = current;
  private _source: Node;
  private _hasOpenedWindow = false;

  constructor(
    private readonly _widget: Widget,
    private readonly _window: Widget,
  ) {
    this._source = _widget;
    current = this;
  }

  /** The click was on that row of a list. */
  static SetRow(row: Node): void {
    if (current) current._source = row;
  }

  /** A window that opens by itself, or from elsewhere than the last time, is about something else. */
  static OnWindowOpened(window: Widget): void {
    if (current) {
      current._hasOpenedWindow = true;
      const opener = [current._source, SelectionCountOf(current._window)] as const;
      const last = openers.get(window);
      if (last?.[0] === opener[0] && last[1] === opener[1]) return;
      openers.set(window, opener);
    } else openers.delete(window);
    SelectionChanged(window);
  }

  End(): void {
    current = this._outer;
  }

  /** Called if the click has sent no request: it has selected something, unless it has opened a window. */
  OnSelected(): void {
    if (!this._hasOpenedWindow) SelectionChanged(this._window, this._widget);
  }
}
