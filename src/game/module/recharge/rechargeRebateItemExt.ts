import { Filter } from '#engine/filter/filter';
import { Mgr } from '#game/main/mgr';
import { RechargeRebateItem } from '#game/ui/recharge';
import { YuanOf } from '#game/ways/rechargeRules';

/** `status` of an offer whose first-purchase bonus has been given. */
const bonusTakenStatus = 1;

/** One offer of gold for real money. */
export class RechargeRebateItemExt extends RechargeRebateItem {
  private _productNumber = 0;

  /** The whole cell is a button that spends money. Marked as a button, so that fast repeated taps buy only once. */
  override get isPressable(): boolean {
    return true;
  }

  override Init(): void {
    super.Init();
    this.imgSelect.visible = false;
    this.OnClick(() => Mgr.recharge.Recharge(this._productNumber));
  }

  /** The first purchase gives the same amount again as a bonus. `productNumber` is the place of the offer, from 1. */
  SetData(productNumber: number, { gold, status }: { gold: number; status?: number }): void {
    this._productNumber = productNumber;
    // The player's remaining credit doesn't cover it.
    if (gold > Mgr.recharge.creditInGold) Filter.GrayScale(this);
    else Filter.UnGray(this);
    this.img1.visible = status !== bonusTakenStatus;
    this.labGold.SetText(gold);
    this.labGiveValue.SetText(gold);
    this.imgBg.SetImage(`other/touzi/image/yuanbaoicon/${productNumber}.png`);
    this.labRechage.FormatHtmlText(Math.floor(YuanOf(gold)));
  }
}
