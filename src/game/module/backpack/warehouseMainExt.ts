/*
 * Shows the warehouse next to the bag and lets the player move items either way or tidy either
 * side. Two sides, one for each container, tell the shared shelves what to list, how many cells
 * there are and which request carries an item across. Moves and sorting are only requested here;
 * Update redraws the shelves from the state that the managers hold.
 */
import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { WhileSeen } from '#engine/ui/base/whileSeen';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { WarehouseMain } from '#game/ui/backpack';
import { Carried, type Side, SideShelves } from './sideShelf';
import { Tidying } from './tidying';

const warehouse = 1;

/**
 * These functions read the store and `carried` when they are called, so `carried` can be declared
 * further down.
 */
const stored: Side = {
  GetItems: () => [...Mgr.store.Get(warehouse).items.values()],
  // As many as the bag has, until the server has told.
  GetCells: () => Mgr.store.Get(warehouse).cells || carried.GetCells(),
  gridType: GridTypeEnum.STORE,
  Move: ({ itemId }) => Mgr.store.SendReqStoreToBagMessage(itemId!),
};

const carried = Carried(GridTypeEnum.STOREBACKPACK, ({ itemId }) => Mgr.store.SendReqBagToStoreMessage(itemId!));

/** The warehouse beside the bag: two taps carry a thing to the other side. */
export class WarehouseMainExt extends WarehouseMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _shelves: SideShelves | null = null;
  private readonly _tidying = new Tidying();

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this._shelves = new SideShelves(this, stored, carried);
    this.btnZhengli1.OnClick(() => this.StartSort());
    this.btnZhengli.OnClick(() => Mgr.backpack.Startsort());
  }

  override OnShow(): void {
    super.OnShow();
    // Asks for the contents only while they are unknown; later showings use what the store already
    // holds.
    if (!Mgr.store.Get(warehouse).isKnown) Mgr.store.SendReqStoreGetItemsMessage(warehouse);
    WhileSeen(this.btnZhengli, () => this._UpdateTitles());
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    // Null ends the title updates that OnShow began.
    WhileSeen(this.btnZhengli, null);
  }

  override Update(): void {
    this._shelves?.Update();
  }

  private _UpdateTitles(): void {
    this.btnZhengli1.SetTitleText(this._tidying.Title('整理仓库'));
    this.btnZhengli.SetTitleText(Mgr.backpack.backpackInfoVo.tidying.Title('整理背包'));
  }

  /**
   * Seconds left from the last tidying refuse the sort with a notice, and nothing is sent.
   */
  StartSort(): void {
    if (this._tidying.secondsLeft) {
      Mgr.tips.ShowNotice(this._tidying.refusal);
      return;
    }
    this._tidying.Begin();
    Mgr.store.SendReqStoreClearUpMessage(warehouse);
  }
}
