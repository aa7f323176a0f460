import type { DisplayNode } from '#engine/common/displayNode';

export const EnumSceneDecorLayout = { Top: 0, RightBottom: 1, Center: 2 } as const;

/** From the top of the stack down. */
export const EnumDecorTopIdx = { Speech: -3, Belong: -2, Title: -1, GuildName: 1, Name: 2, BloodBar: 3 } as const;

/** One line above a head. Without a width it centres itself. */
export interface Decor extends DisplayNode {
  GetWidth(): number;
  GetHeight(): number;
  GetSortIdx(): number;
}

/** A stack of bars. They move only when one comes or goes. */
export class SceneDecorLayout {
  aList: Decor[] = [];
  nOffY = 0;
  nPosX = 0;
  nPosY = 0;
  /** How far the stack stands above its place, to make room for another's name. */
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

  Layout(): void {
    this.aList.sort((a, b) => a.GetSortIdx() - b.GetSortIdx());
    if (this.nLayoutType === EnumSceneDecorLayout.Top) this._PlaceBars(this.nPosY - this.nRise, -1);
    else if (this.nLayoutType === EnumSceneDecorLayout.Center) {
      const height = this.aList.reduce((sum, bar) => sum + bar.GetHeight(), this.nPosY);
      this._PlaceBars(height / 2 - 10, 1);
    }
  }

  private _PlaceBars(startY: number, direction: number): void {
    this.nOffY = startY;
    for (let i = this.aList.length - 1; i >= 0; i--) {
      const bar = this.aList[i];
      this.nOffY -= bar.GetHeight();
      bar.setPosition(-bar.GetWidth() / 2, direction * this.nOffY);
    }
  }
}
