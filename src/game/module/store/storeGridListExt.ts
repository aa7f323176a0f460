import { SeriesOf } from '#engine/ui/base/view';
import { GridTypeEnum } from '#game/data/gridEnums';
import type { Item } from '#game/data/item';
import { type GridItem, ReplaceCells } from '#game/module/backpack/gridItem';
import { StoreGridList } from '#game/ui/store';
import { DoubleTap } from '#game/utils/doubleTap';

/** A row of eight cells in the depot. */
export class StoreGridListExt extends StoreGridList {
  gridList: readonly GridItem[] = [];
  OnSingleTap: (cell: GridItem) => void = () => {};
  OnDoubleTap: (cell: GridItem) => void = () => {};
  /** Each row has its own: two quick taps in different rows are two single taps. */
  private readonly _doubleTap = new DoubleTap<GridItem>(
    (cell) => this.OnSingleTap(cell),
    (cell) => this.OnDoubleTap(cell),
  );

  override Init(): void {
    super.Init();
    this.gridList = ReplaceCells(SeriesOf(this, 'grid', 8), GridTypeEnum.XUNBAOSTORE, (cell) =>
      this._doubleTap.HandleTap(cell),
    );
    this.SetTouchEnabled(false);
  }

  SetData(row: number, items: ReadonlyMap<number, Item>, cells: number): void {
    this.gridList.forEach((cell, i) => {
      cell.index = row * this.gridList.length + i;
      cell.visible = cell.index < cells;
      cell.SetItemInfo(items.get(cell.index) ?? null);
    });
  }
}
