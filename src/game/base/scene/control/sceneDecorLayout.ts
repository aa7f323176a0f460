import type { DisplayNode } from '#engine/common/displayNode';

/** Where a stack is on its figure. */
export const EnumSceneDecorLayout = { Top: 0, RightBottom: 1, Center: 2 } as const;

/** Pixels by which a centre stack is lower than centred. */
const centreLoweredPx = 10;

/** The order of the bars above a head, the highest first. */
export const EnumDecorTopIdx = { Speech: -3, Belong: -2, Title: -1, GuildName: 1, Name: 2, BloodBar: 3 } as const;

/** A bar of a stack: a speech, a title, a name or an HP bar. `GetWidth` is 0 if its content is centred on its x. */
export interface Decor extends DisplayNode {
  GetWidth(): number;
  GetHeight(): number;
  GetSortIdx(): number;
}

/**
 * A stack of bars at a figure, such as its title, name and HP bar. `nPosY` and `nOffY` are pixels from the figure's
 * foot, downward: above the foot they are negative.
 */
export class SceneDecorLayout {
  /** The bars in the order of `GetSortIdx`. */
  aList: Decor[] = [];
  /** The end of the stack, where one more bar would begin. For `Center` it counts upward. */
  nOffY = 0;
  /** Not used: bars are centred on the figure. */
  nPosX = 0;
  /** Where the stack begins. */
  nPosY = 0;
  /** Pixels by which `NameArranger` has raised the stack, so that names don't cover each other. */
  nRise = 0;

  constructor(
    readonly nLayoutType: number,
    readonly oContainerRef: DisplayNode,
  ) {}

  Add(bar: Decor | null | undefined): void {
    if (!bar || this.aList.includes(bar)) return;
    this.oContainerRef.addChild(bar);
    this.aList.push(bar);
    this.Layout();
  }

  Remove(bar: Decor | null | undefined): void {
    const index = bar ? this.aList.indexOf(bar) : -1;
    if (index < 0) return;
    this.aList.splice(index, 1);
    bar!.Dispose();
    this.Layout();
  }

  Clear(): void {
    this.aList = [];
  }

  GetOffY(): number {
    return this.nOffY;
  }

  SetRise(px: number): void {
    this.nRise = px;
    this.Layout();
  }

  /** Sorts the bars and sets their positions. A stack of the kind `RightBottom` isn't arranged. */
  Layout(): void {
    this.aList.sort((a, b) => a.GetSortIdx() - b.GetSortIdx());
    if (this.nLayoutType === EnumSceneDecorLayout.Top) this._PlaceBars(this.nPosY - this.nRise, -1);
    else if (this.nLayoutType === EnumSceneDecorLayout.Center) {
      const height = this.aList.reduce((sum, bar) => sum + bar.GetHeight(), this.nPosY);
      this._PlaceBars(height / 2 - centreLoweredPx, 1);
    }
  }

  /** Places the last bar at `startY`, and each one before it farther: upward if `ySign` is -1, downward if it is 1. */
  private _PlaceBars(startY: number, ySign: number): void {
    this.nOffY = startY;
    for (let i = this.aList.length - 1; i >= 0; i--) {
      const bar = this.aList[i];
      this.nOffY -= bar.GetHeight();
      bar.setPosition(-bar.GetWidth() / 2, ySign * this.nOffY);
    }
  }
}
