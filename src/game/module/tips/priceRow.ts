import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { Mgr } from '#game/main/mgr';

const forStall = 1;

/** The price of the last sale, 0 for none, and the lowest prices that other players ask now. */
export interface PriceInfo {
  lastPrice: number;
  minPrices?: readonly number[];
}

/** The line of an item card with the item's price on the market: that of the last sale, or of this listing. */
export class PriceRow {
  price: PriceInfo | null = null;
  /** The item that is shown has a market price. */
  private _isAsking = false;

  constructor(
    private readonly _caption: MUILabel,
    private readonly _number: MUILabel,
    private readonly _coin: MUIImage,
  ) {}

  /** The answer comes through `UpdatePriceInfo` of the tips. */
  Ask(modelId: number): void {
    this._isAsking = true;
    this.price = null;
    this._Show('【最近成交价】', '', false);
    Mgr.stall.SendReqStallItemPriceMessage(modelId, forStall);
  }

  /** Called when the card shows an item without a price. */
  Leave(): void {
    this._isAsking = false;
  }

  Update(price: PriceInfo): void {
    if (!this._isAsking) return;
    this.price = price;
    this._Show('【最近成交价】', price.lastPrice || '暂无成交记录', price.lastPrice > 0);
  }

  Total(gold: number): void {
    this._isAsking = false;
    this._Show('【总价】', gold, true);
  }

  private _Show(caption: string, number: string | number, hasCoin: boolean): void {
    this._caption.SetString(caption);
    this._number.SetString(number);
    this._coin.visible = hasCoin;
  }
}
