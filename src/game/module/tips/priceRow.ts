import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { Mgr } from '#game/main/mgr';

const forStall = 1;

/** What the last one was sold for, 0 for never; and what others ask now, where somebody has looked. */
export interface PriceInfo {
  lastPrice: number;
  minPrices?: readonly number[];
}

/** What a thing costs, or what others have paid for its like. */
export class PriceRow {
  price: PriceInfo | null = null;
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

  /** This one has no price. */
  Leave(): void {
    this._isAsking = false;
  }

  /** What comes for another thing, which was shown before, isn't this one's. */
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
