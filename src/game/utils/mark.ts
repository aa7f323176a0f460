import { Fq } from '#engine/tool/fq';
import type { MUILabel } from '#engine/ui/base/label';
import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { events } from '#platform/events';
import type { Node } from '#platform/node';

/** Counts are valid for one session. A logout begins the next. */
let sessionNumber = 0;
/** The mark that is being counted: it changes with all others that it asks. */
let runningCounter: Mark | null = null;

/** Larger counts are shown as `9+`. */
const maxShownCount = 9;

/** How many things of a kind wait for the player. Red dots show it. It is counted only when it is needed. */
export class Mark {
  private _count = 0;
  private _countedSession = -1;
  /** How often it has been counted. */
  private _countVersion = 0;
  private readonly _dependents = new Set<Mark>();

  /**
   * Creates a mark, whose number is counted again after another mark that `_CountThings` reads has changed, or after
   * one of the events in `changeEvents`.
   */
  constructor(
    private readonly _CountThings: () => number | boolean,
    ...changeEvents: readonly string[]
  ) {
    for (const change of changeEvents) events.on(change, () => this.Changed());
  }

  get count(): number {
    if (runningCounter) this._dependents.add(runningCounter);
    if (this._countedSession !== sessionNumber) this._Recount();
    return this._count;
  }

  private _Recount(): void {
    const outerCounter = runningCounter;
    runningCounter = this;
    this._countedSession = sessionNumber;
    this._countVersion++;
    try {
      this._count = Number(this._CountThings());
    } catch (error) {
      // An odd row of a table must not keep a screen from being built.
      this._count = 0;
      Fq.Error(error);
    } finally {
      runningCounter = outerCounter;
    }
  }

  /** Something that is counted has changed, or may have. */
  Changed(): void {
    this._countedSession = -1;
    const followers = [...this._dependents];
    this._dependents.clear();
    for (const follower of followers) follower.Changed();
  }

  /** Shows the dot while the count isn't 0, and the count on the label. */
  ShowOnDot(dot: Node, label?: MUILabel): void {
    let shownCount = -1;
    this.RefreshOnChange(dot, (count) => {
      if (count === shownCount) return;
      shownCount = count;
      dot.visible = count > 0;
      label?.SetString(count > maxShownCount ? `${maxShownCount}+` : count || '');
    });
  }

  /** Calls `refresh` now, and after each change as soon as the node can be seen. */
  RefreshOnChange(node: Node, refresh: (count: number) => void): void {
    let shownVersion = -1;
    const Refresh = () => {
      const { count } = this;
      if (shownVersion === this._countVersion) return;
      shownVersion = this._countVersion;
      refresh(count);
    };
    Refresh();
    RefreshWhileVisible(node, Refresh);
  }

  static RecountAll(): void {
    sessionNumber++;
  }
}
