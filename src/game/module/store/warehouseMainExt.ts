import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { SortCoolDown } from '#game/module/backpack/sortCoolDown';
import { CreateBagSide, type TransferSide, TransferTables } from '#game/module/backpack/transferTables';
import { WarehouseMain } from '#game/ui/backpack';

const warehouseStoreId = 1;

const warehouseSide: TransferSide = {
  GetItems: () => [...Mgr.store.Get(warehouseStoreId).items.values()],
  // Until the server has sent the number, as many cells as the bag has.
  GetCellCount: () => Mgr.store.Get(warehouseStoreId).cells || bagSide.GetCellCount(),
  gridType: GridTypeEnum.STORE,
  MoveItem: ({ itemId }) => Mgr.store.SendReqStoreToBagMessage(itemId!),
};

const bagSide = CreateBagSide(GridTypeEnum.STOREBACKPACK, ({ itemId }) => Mgr.store.SendReqBagToStoreMessage(itemId!));

/** The warehouse's window: two taps move an item between it and the bag. */
export class WarehouseMainExt extends WarehouseMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _tables: TransferTables | null = null;
  private readonly _sortCoolDown = new SortCoolDown();

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this._tables = new TransferTables(this, warehouseSide, bagSide);
    this.CallOnOpen(() => {
      if (!Mgr.store.Get(warehouseStoreId).isLoaded) Mgr.store.SendReqStoreGetItemsMessage(warehouseStoreId);
    });
    this.btnZhengli1.OnClick(() => this.StartSort());
    this.btnZhengli.OnClick(() => Mgr.backpack.Startsort());
  }

  override OnShow(): void {
    super.OnShow();
    RefreshWhileVisible(this.btnZhengli, () => this._UpdateTitles());
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    RefreshWhileVisible(this.btnZhengli, null);
  }

  override Update(): void {
    this._tables?.Update();
    this.labRoom.visible = Mgr.store.Get(warehouseStoreId).isLoaded;
  }

  private _UpdateTitles(): void {
    this._sortCoolDown.ShowOnButton(this.btnZhengli1);
    Mgr.backpack.backpackInfoVo.sortCoolDown.ShowOnButton(this.btnZhengli);
  }

  StartSort(): void {
    if (this._sortCoolDown.secondsLeft) {
      Mgr.tips.ShowNotice(this._sortCoolDown.refusalText);
      return;
    }
    this._sortCoolDown.Start();
    Mgr.store.SendReqStoreClearUpMessage(warehouseStoreId);
  }
}
