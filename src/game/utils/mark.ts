import type { MUILabel } from '#engine/ui/base/label';
import { WhileSeen } from '#engine/ui/base/whileSeen';
import type { Node } from '#platform/node';

/** A logout leaves all counts of the last player behind. */
let session = 0;

/** How much of something waits for the player. Red dots show it; it is counted only while somebody looks or asks. */
export class Mark {
  private _count = 0;
  private _countedIn = -1;
  private readonly _followers: Mark[] = [];

  /** Changes of the others are changes of this one, too. */
  constructor(
    private readonly _Count: () => number | boolean,
    ...others: Mark[]
  ) {
    for (const other of others) other._followers.push(this);
  }

  get count(): number {
    if (this._countedIn !== session) {
      this._countedIn = session;
      this._count = Number(this._Count());
    }
    return this._count;
  }

  /** Something that is counted has changed, or may have. */
  Changed(): void {
    this._countedIn = -1;
    for (const follower of this._followers) follower.Changed();
  }

  /** The dot is there while something waits, and the label says how much. */
  Show(dot: Node, label?: MUILabel): void {
    let shown = -1;
    const Refresh = () => {
      const { count } = this;
      if (count === shown) return;
      shown = count;
      dot.visible = count > 0;
      label?.SetString(count || '');
    };
    Refresh();
    WhileSeen(dot, Refresh);
  }

  static ForgetAll(): void {
    session++;
  }
}
