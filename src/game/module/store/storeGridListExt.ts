import { GridTypeEnum } from '#game/data/gridEnums';
import type { Item } from '#game/data/item';
import { GridItem } from '#game/module/backpack/gridItem';
import { StoreGridList } from '#game/ui/store';

/** Eight cells of the depot. */
export class StoreGridListExt extends StoreGridList {
  readonly gridList: GridItem[] = [];
  OnChoose: (cell: GridItem) => void = () => {};

  override Init(): void {
    super.Init();
    const { grid1, grid2, grid3, grid4, grid5, grid6, grid7, grid8 } = this;
    for (const [i, place] of [grid1, grid2, grid3, grid4, grid5, grid6, grid7, grid8].entries()) {
      const cell = new GridItem();
      cell.ParseJson(place.jsonobj!);
      cell.Init();
      cell.InitGrid(GridTypeEnum.XUNBAOSTORE, i + 1);
      cell.OnClick(() => this.OnChoose(cell));
      this.addChild(cell);
      this.gridList.push(cell);
      place.destroy();
    }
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
