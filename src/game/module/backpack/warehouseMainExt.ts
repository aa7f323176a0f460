import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { WhileSeen } from '#engine/ui/base/whileSeen';
import { GridTypeEnum } from '#game/data/gridEnums';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { WarehouseMain } from '#game/ui/backpack';
import { type Side, SideShelf } from './sideShelf';
import { Tidying } from './tidying';

const warehouse = 1;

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

/** The warehouse beside the bag: two taps carry a thing to the other side. */
export class WarehouseMainExt extends WarehouseMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _shelves: SideShelf[] = [];
  private readonly _tidying = new Tidying();

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this._shelves = [
      new SideShelf(this.scrpan1, this.labRoom, stored),
      new SideShelf(this.scrpan11, this.labRoom1, carried),
    ];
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
