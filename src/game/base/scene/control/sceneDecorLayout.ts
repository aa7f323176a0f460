import type { DisplayNode } from '#engine/common/displayNode';

/** The places on a figure that can have a stack of bars. Bars are added only to `Top`, above the head. */
export const EnumSceneDecorLayout = { Top: 0, RightBottom: 1, Center: 2 } as const;

/** Pixels by which a `Center` stack is lowered. */
const centreLoweredPx = 10;

/** The order of the bars above a head, the highest first. `Belong` isn't used. */
export const EnumDecorTopIdx = { Speech: -3, Belong: -2, Title: -1, GuildName: 1, Name: 2, BloodBar: 3 } as const;

/**
 * A bar of a stack: a speech, a title, a name or an HP bar. Its 0, 0 is at the upper end of its room. Names and HP
 * bars are centred on that, so half of them reaches into the room above; a title is a little higher, and a speech grows
 * upward from it. `GetWidth` is 0 if the content is also centred on its x.
 */
export interface Decor extends DisplayNode {
  GetWidth(): number;
  GetHeight(): number;
  GetSortIdx(): number;
}

/**
 * A stack of bars above a figure, such as its title, name and HP bar. Of a `Top` stack, `nPosY` and `nOffY` are pixels
 * from the figure's foot, and negative above it.
 */
export class SceneDecorLayout {
  /** The bars in the order of `GetSortIdx`. */
  aList: Decor[] = [];
  /** The end of the stack, where one more bar would begin. */
  nOffY = 0;
  /** Not used: bars are centred on the figure. */
  nPosX = 0;
  /** The lower end of the stack, before it is raised by `nRise`. */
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

  /** Forgets the bars. Their figure disposes of them itself. */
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

  /** Sorts the bars and places them. Hidden ones keep their room. Nothing uses `RightBottom`, so it isn't placed. */
  Layout(): void {
    this.aList.sort((a, b) => a.GetSortIdx() - b.GetSortIdx());
    if (this.nLayoutType === EnumSceneDecorLayout.Top) this._PlaceAboveHead();
    else if (this.nLayoutType === EnumSceneDecorLayout.Center) this._PlaceAroundMiddle();
  }

  /** Places the bars one above the other, the last one lowest. */
  private _PlaceAboveHead(): void {
    this.nOffY = this.nPosY - this.nRise;
    for (const bar of [...this.aList].reverse()) {
      this.nOffY -= bar.GetHeight();
      bar.setPosition(-bar.GetWidth() / 2, -this.nOffY);
    }
  }

  /**
   * Places the bars of a `Center` stack, the last one highest. Here `nPosY` and `nOffY` count upward, and `nPosY` is
   * the figure's height: the stack's middle is a little below half of it. Nothing uses such a stack yet:
   * `ReSize` doesn't set that height, and the 0, 0 of a bar would be at the lower end of its room.
   */
  private _PlaceAroundMiddle(): void {
    const height = this.aList.reduce((sum, bar) => sum + bar.GetHeight(), 0);
    this.nOffY = (this.nPosY + height) / 2 - centreLoweredPx;
    for (const bar of [...this.aList].reverse()) {
      this.nOffY -= bar.GetHeight();
      bar.setPosition(-bar.GetWidth() / 2, this.nOffY);
    }
  }
}
