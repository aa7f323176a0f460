import { GridTypeEnum } from '#game/data/gridEnums';
import type { Item } from '#game/data/item';
import { type GridItem, MakeCells } from '#game/module/backpack/gridItem';
import { StoreGridList } from '#game/ui/store';

/** Eight cells of the depot. */
export class StoreGridListExt extends StoreGridList {
  gridList: readonly GridItem[] = [];
  OnChoose: (cell: GridItem) => void = () => {};

  override Init(): void {
    super.Init();
    const { grid1, grid2, grid3, grid4, grid5, grid6, grid7, grid8 } = this;
    const places = [grid1, grid2, grid3, grid4, grid5, grid6, grid7, grid8];
    this.gridList = MakeCells(places, GridTypeEnum.XUNBAOSTORE, (cell) => this.OnChoose(cell));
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
