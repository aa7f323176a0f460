import { MUITableView, TableCell } from '#engine/ui/base/tableView';
import type { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { CreatePart } from '#game/utils/parts';
import type { ShopItemVo } from './shopModMgr';

const offersPerRow = 2;
const gapPx = 2;
const rowHeightPx = 114;

interface OfferCell extends Widget {
  SetGoods(goods: ShopItemVo): void;
}

class OfferRow extends TableCell {
  constructor(readonly offerCells: readonly OfferCell[]) {
    super();
    offerCells.forEach((frame, i) => {
      frame.setPosition(i * (frame.width + gapPx), gapPx);
      this.addChild(frame);
    });
  }
}

/**
 * A table of offers in two columns, which creates only the visible rows. A tap on an offer opens the purchase dialog.
 */
export class OfferTable extends MUITableView {
  private _goods: readonly ShopItemVo[] = [];

  constructor(width: number, height: number, Class: new () => OfferCell) {
    const createRow = () => new OfferRow(Array.from({ length: offersPerRow }, () => CreatePart(Class)));
    const size = { width, height: rowHeightPx + gapPx };
    super(width, height, {
      numberOfCellsInTableView: () => Math.ceil(this._goods.length / offersPerRow),
      tableCellSizeForIndex: () => size,
      tableCellAtIndex: (table, index) => {
        const row = (table.DequeueCell() as OfferRow | null) ?? createRow();
        row.offerCells.forEach((frame, i) => {
          const goods = this._goods[index * offersPerRow + i];
          frame.visible = goods !== undefined;
          if (!goods) return;
          frame.SetGoods(goods);
          frame.OnClick(() => Mgr.uiMgr.ShowPanelByType('BuyPanelExt').SetData(goods));
        });
        return row;
      },
    });
  }

  Show(goods: readonly ShopItemVo[]): void {
    this._goods = goods;
    this.ReloadData();
  }
}
