import type { MUILabel } from '#engine/ui/base/label';
import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import type { MUIScrollPanel } from '#engine/ui/base/scrollPanel';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { WhileSeen } from '#engine/ui/base/whileSeen';
import { GridTypeEnum } from '#game/data/gridEnums';
import type { Item } from '#game/data/item';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { WarehouseMain } from '#game/ui/backpack';
import { DoubleTap } from '#game/utils/doubleTap';
import { ItemUtil } from '#game/utils/itemUtil';
import { type BackGridListExt, NewRow } from './backGridListExt';
import type { GridItem } from './gridItem';
import { Tidying } from './tidying';

const cellsInRow = 5;
const warehouse = 1;

interface Side {
  GetItems(): Item[];
  GetCells(): number;
  /** Where its tips stand. */
  gridType: number;
  /** To the other side. */
  Move(item: Item): void;
}

const stored: Side = {
  GetItems: () => [...Mgr.store.Get(warehouse).items.values()],
  // As many as the bag has, until the server has told.
  GetCells: () => Mgr.store.Get(warehouse).cells || carried.GetCells(),
  gridType: GridTypeEnum.STORE,
  Move: ({ itemId }) => Mgr.store.SendReqStoreToBagMessage(itemId!),
};

const carried: Side = {
  GetItems: () => Mgr.backpack.GetItems(),
  GetCells: () => Mgr.backpack.gridNumInfo.GetOpendNum(),
  gridType: GridTypeEnum.STOREBACKPACK,
  Move: ({ itemId }) => Mgr.store.SendReqBagToStoreMessage(itemId!),
};

/** One side's cells, as the table asks for them. */
class Shelf {
  private readonly _table: MUITableView;
  private _items = new Map<number, Item>();
  private readonly _taps: DoubleTap<GridItem>;

  constructor(
    place: MUIScrollPanel,
    private readonly _room: MUILabel,
    private readonly _side: Side,
  ) {
    this._taps = new DoubleTap(
      (cell) => ItemUtil.ShowTips(cell.GetItem(), _side.gridType),
      (cell) => {
        const item = cell.GetItem();
        if (!item) return;
        Mgr.backpack.news.delete(String(item.itemId));
        _side.Move(item);
      },
    );
    this._table = new MUITableView(place.width, place.height, this);
    this._table.setPosition(place.x, place.y);
    place.parent!.addChild(this._table);
    place.visible = false;
  }

  Update(): void {
    const items = this._side.GetItems();
    this._items = ItemUtil.ArrangeItem(items, true);
    this._table.ReloadData();
    this._room.FormatHtmlText(items.length, this._side.GetCells());
  }

  numberOfCellsInTableView = () => Math.ceil(this._side.GetCells() / cellsInRow);
  tableCellSizeForIndex = () => ({ width: this._table.width, height: this._table.width / cellsInRow });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const row = table.DequeueCell() ?? NewRow((cell) => this._taps.Tap(cell), 1);
    (row.children[0] as BackGridListExt).SetData(index, this._items, this._side.GetCells());
    return row;
  }
}

/** The warehouse beside the bag: two taps carry a thing to the other side. */
export class WarehouseMainExt extends WarehouseMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _shelves: Shelf[] = [];
  private readonly _tidying = new Tidying();

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this._shelves = [new Shelf(this.scrpan1, this.labRoom, stored), new Shelf(this.scrpan11, this.labRoom1, carried)];
    this.btnZhengli1.OnClick(() => this.StartSort());
    this.btnZhengli.OnClick(() => Mgr.backpack.Startsort());
    GameEventMgr.AddEventListener(this, EnumEventType.GAME_GOODS_CHANGED, this.UpdateSoon);
  }

  override OnShow(): void {
    super.OnShow();
    if (!Mgr.store.Get(warehouse).isKnown) Mgr.store.SendReqStoreGetItemsMessage(warehouse);
    WhileSeen(this.btnZhengli, () => this._UpdateTitles());
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    WhileSeen(this.btnZhengli, null);
  }

  override Update(): void {
    for (const shelf of this._shelves) shelf.Update();
  }

  private _UpdateTitles(): void {
    this.btnZhengli1.SetTitleText(this._tidying.Title('整理仓库'));
    this.btnZhengli.SetTitleText(Mgr.backpack.backpackInfoVo.tidying.Title('整理背包'));
  }

  StartSort(): void {
    if (this._tidying.secondsLeft) {
      Mgr.tips.ShowNotice(this._tidying.refusal);
      return;
    }
    this._tidying.Begin();
    Mgr.store.SendReqStoreClearUpMessage(warehouse);
  }
}
