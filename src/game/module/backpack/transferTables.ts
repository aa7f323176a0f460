import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { MUIScrollPanel } from '#engine/ui/base/scrollPanel';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import type { Item } from '#game/data/item';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { DoubleTap } from '#game/utils/doubleTap';
import { ItemUtil } from '#game/utils/itemUtil';
import { type BackGridListExt, CreateRow } from './backGridListExt';
import type { GridItem } from './gridItem';

const cellsInRow = 5;

/** One of two stores between which items are moved. */
export interface TransferSide {
  GetItems(): Item[];
  GetCellCount(): number;
  /** The `GridTypeEnum`, which decides what an item card offers. */
  gridType: number;
  /** Moves the item to the other store. */
  MoveItem(item: Item): void;
  /** True if an item is moved only by two taps on its own cell. Otherwise the cell of the second tap counts. */
  needsSameCell?: boolean;
}

/** The bag as one of the two stores. */
export const CreateBagSide = (gridType: number, MoveItem: TransferSide['MoveItem']): TransferSide => ({
  GetItems: () => Mgr.backpack.GetItems(),
  GetCellCount: () => Mgr.backpack.gridNumInfo.GetOpendNum(),
  gridType,
  MoveItem,
});

/** The cells of one store. One tap opens an item's card, two taps move the item. */
class StoreTable {
  private readonly _table: MUITableView;
  private _items = new Map<number, Item>();
  private _shownCellCount = 0;
  private readonly _doubleTap: DoubleTap<GridItem>;

  constructor(
    area: MUIScrollPanel,
    private readonly _countLabel: MUILabel,
    private readonly _side: TransferSide,
  ) {
    this._doubleTap = new DoubleTap(
      (cell) => ItemUtil.ShowTips(cell.GetItem(), _side.gridType),
      (cell) => {
        const item = cell.GetItem();
        if (!item) return;
        Mgr.backpack.newItemIds.delete(String(item.itemId));
        _side.MoveItem(item);
      },
      _side.needsSameCell,
    );
    this._table = new MUITableView(area.width, area.height, this);
    this._table.setPosition(area.x, area.y);
    area.parent!.addChild(this._table);
    area.visible = false;
  }

  Update(): void {
    const items = this._side.GetItems();
    this._items = ItemUtil.ArrangeItem(items, true);
    // Servers needn't send the number of cells, and put items into any cell.
    this._shownCellCount = Math.max(this._side.GetCellCount(), ...items.map(({ gridId }) => gridId));
    this._table.ReloadData();
    this._countLabel.FormatHtmlText(items.length, this._side.GetCellCount());
  }

  numberOfCellsInTableView = () => Math.ceil(this._shownCellCount / cellsInRow);
  tableCellSizeForIndex = () => ({ width: this._table.width, height: this._table.width / cellsInRow });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const row = table.DequeueCell() ?? CreateRow((cell) => this._doubleTap.HandleTap(cell), 1, this._side.gridType);
    (row.children[0] as BackGridListExt).SetData(index, this._items, this._shownCellCount);
    return row;
  }
}

/** Both stores of a window. */
export class TransferTables {
  private readonly _tables: readonly StoreTable[];

  constructor(
    window: MUIPanel & { scrpan1: MUIScrollPanel; scrpan11: MUIScrollPanel; labRoom: MUILabel; labRoom1: MUILabel },
    left: TransferSide,
    right: TransferSide,
  ) {
    this._tables = [
      new StoreTable(window.scrpan1, window.labRoom, left),
      new StoreTable(window.scrpan11, window.labRoom1, right),
    ];
    window.UpdateOn(EnumEventType.GAME_GOODS_CHANGED);
  }

  Update(): void {
    for (const table of this._tables) table.Update();
  }
}
