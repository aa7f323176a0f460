import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { Mgr } from '#game/main/mgr';

const stallPriceType = 1;

/** The price of the last sale, 0 for none, and the lowest prices that other players ask now. */
export interface PriceInfo {
  lastPrice: number;
  minPrices?: readonly number[];
}

/** The line of an item card with the item's price on the market: that of the last sale, or of this listing. */
export class PriceRow {
  price: PriceInfo | null = null;
  /** The item that is shown has a market price. */
  private _isMarketPriceShown = false;

  constructor(
    private readonly _captionLabel: MUILabel,
    private readonly _priceLabel: MUILabel,
    private readonly _coinImage: MUIImage,
  ) {}

  /** The answer comes through `UpdatePriceInfo` of the tips. */
  RequestMarketPrice(modelId: number): void {
    this._isMarketPriceShown = true;
    this.price = null;
    this._ShowPrice('【最近成交价】', '', false);
    Mgr.stall.SendReqStallItemPriceMessage(modelId, stallPriceType);
  }

  /** Called when the card shows an item without a price. */
  IgnoreMarketPrice(): void {
    this._isMarketPriceShown = false;
  }

  Update(price: PriceInfo): void {
    if (!this._isMarketPriceShown) return;
    this.price = price;
    this._ShowPrice('【最近成交价】', price.lastPrice || '暂无成交记录', price.lastPrice > 0);
  }

  ShowTotal(gold: number): void {
    this._isMarketPriceShown = false;
    this._ShowPrice('【总价】', gold, true);
  }

  private _ShowPrice(caption: string, number: string | number, hasCoin: boolean): void {
    this._captionLabel.SetString(caption);
    this._priceLabel.SetString(number);
    this._coinImage.visible = hasCoin;
  }
}
