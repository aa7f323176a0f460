import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { BagSide, type Side, SideTables } from '#game/module/backpack/sideTables';
import { OldGoodsMain } from '#game/ui/shop';
import { ItemUtil } from '#game/utils/itemUtil';

/** The keeper throws out what has lain there longest. */
const mostKept = 20;

const left: Side = {
  GetItems: () => Mgr.shop.soldBack.map((info, i) => Object.assign(ItemUtil.ItemInfoToItem(info), { gridId: i + 1 })),
  GetCells: () => mostKept,
  gridType: GridTypeEnum.TEMPORARYBACK,
  Move: ({ itemId }) => Mgr.shop.SendReqRebuyMessage(itemId!),
};

const carried = BagSide(GridTypeEnum.RECYCLE, ({ itemId }) => Mgr.shop.SendReqSellItemMessage(itemId!));

/** Two taps leave a thing with the keeper, or take it back. */
export class OldGoodsMainExt extends OldGoodsMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _shelves: SideTables | null = null;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this._shelves = new SideTables(this, left, carried);
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.shop.SendReqRebuyListMessage();
    this.Update();
  }

  override Update(): void {
    this._shelves?.Update();
  }
}
