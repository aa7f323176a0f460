import { MUITableView, TableCell } from '#engine/ui/base/tableView';
import type { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { Made } from '#game/utils/parts';
import type { ShopItemVo } from './shopModMgr';

const [columns, gap, shelfHeight] = [2, 2, 114];

interface Frame extends Widget {
  SetGoods(goods: ShopItemVo): void;
}

class Shelf extends TableCell {
  constructor(readonly frames: readonly Frame[]) {
    super();
    frames.forEach((frame, i) => {
      frame.setPosition(i * (frame.width + gap), gap);
      this.addChild(frame);
    });
  }
}

/** Goods beside and under each other; only those in view are there. A tap on one buys it. */
export class Shelves extends MUITableView {
  private _goods: readonly ShopItemVo[] = [];

  constructor(width: number, height: number, Class: new () => Frame) {
    const NewShelf = () => new Shelf(Array.from({ length: columns }, () => Made(Class)));
    const size = { width, height: shelfHeight + gap };
    super(width, height, {
      numberOfCellsInTableView: () => Math.ceil(this._goods.length / columns),
      tableCellSizeForIndex: () => size,
      tableCellAtIndex: (table, index) => {
        const shelf = (table.DequeueCell() as Shelf | null) ?? NewShelf();
        shelf.frames.forEach((frame, i) => {
          const goods = this._goods[index * columns + i];
          frame.visible = goods !== undefined;
          if (!goods) return;
          frame.SetGoods(goods);
          frame.OnClick(() => Mgr.uiMgr.ShowPanelByType('BuyPanelExt').SetData(goods));
        });
        return shelf;
      },
    });
  }

  Show(goods: readonly ShopItemVo[]): void {
    this._goods = goods;
    this.ReloadData();
  }
}
