import type { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { GridTypeEnum } from '#game/data/gridEnums';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import type { StallGoodsInfo } from '#game/module/stall/stallMessages';
import type { ItemLike } from '#game/utils/itemUtil';
import { type PriceInfo, PriceRow } from './priceRow';
import {
  ActionFor,
  createBuyAction,
  createDelistAction,
  createListAction,
  type TipsAction,
  ToItem,
} from './tipsActions';

interface CardView extends MUIPanel {
  btnGoumai: MUIButton;
  labCue3: MUILabel;
  labNumber: MUILabel;
  imgGold: MUIImage;
}

/** `StallTips.BUY`: the listing of another player. */
const buyMode = 1;
const { STALL, TRANSACTIONSGRID: ownListingGridType } = GridTypeEnum;

/**
 * Returns an item card based on a layout: an item with its price on the market, and a button for what the player can do
 * with it.
 */
export const GoodsCard = <View extends new (...args: any[]) => CardView>(View: View) =>
  class extends View {
    override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
    override isClosePanel = true;
    /** True for the card of the worn piece, which is shown beside the main card. */
    isAtt = false;
    priceRow!: PriceRow;

    override Init(): void {
      super.Init();
      this.priceRow = new PriceRow(this.labCue3, this.labNumber, this.imgGold);
    }

    Updatedata(itemLike: ItemLike, gridType: number): void {
      const item = ToItem(itemLike);
      const isForListing = gridType === STALL;
      if (isForListing) this.priceRow.RequestMarketPrice(item.itemModelId);
      else this.priceRow.IgnoreMarketPrice();
      this.Fill(
        item,
        gridType,
        isForListing ? createListAction(() => this.priceRow.price) : ActionFor(item, gridType),
        isForListing,
      );
    }

    /** Shows a listing on the market, to buy it or, if it is the player's own, to take it back. */
    override Update(goods?: StallGoodsInfo, mode?: number): void {
      if (!goods) return;
      const item = ToItem(goods.iteminfo);
      if (mode === buyMode) {
        this.priceRow.ShowTotal(goods.gold);
        this.Fill(item, STALL, createBuyAction(goods), true);
      } else {
        this.priceRow.RequestMarketPrice(item.itemModelId);
        this.Fill(item, ownListingGridType, createDelistAction(goods), true);
      }
    }

    UpdatePriceInfo(price: PriceInfo): void {
      this.priceRow.Update(price);
    }

    Fill(item: Item, _gridType: number, action: TipsAction | null, _hasPrice: boolean): void {
      if (action) this.btnGoumai.SetTitleText(action.title);
      this.btnGoumai.OnClick(() => {
        if (action?.run(item, this) !== true) Mgr.uiMgr.HidePanel(this);
      });
    }
  };
