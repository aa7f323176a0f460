import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { CreateBagSide, type TransferSide, TransferTables } from '#game/module/backpack/transferTables';
import { OldGoodsMain } from '#game/ui/shop';
import { ItemUtil } from '#game/utils/itemUtil';
import { assign } from '#platform/assign';

/** The shop keeps only this many sold items; the oldest are removed. */
const maxSoldItems = 20;

const soldSide: TransferSide = {
  GetItems: () => Mgr.shop.soldItems.map((info, i) => assign(ItemUtil.ItemInfoToItem(info), { gridId: i + 1 })),
  GetCellCount: () => maxSoldItems,
  gridType: GridTypeEnum.TEMPORARYBACK,
  MoveItem: ({ itemId }) => Mgr.shop.SendReqRebuyMessage(itemId!),
};

const bagSide: TransferSide = {
  ...CreateBagSide(GridTypeEnum.RECYCLE, ({ itemId }) => Mgr.shop.SendReqSellItemMessage(itemId!)),
  needsSameCell: true,
};

/** Window that sells items of the bag and buys them back, with two taps on an item. */
export class OldGoodsMainExt extends OldGoodsMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _sideTables: TransferTables | null = null;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this._sideTables = new TransferTables(this, soldSide, bagSide);
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.shop.SendReqRebuyListMessage();
    this.Update();
  }

  override Update(): void {
    this._sideTables?.Update();
  }
}
