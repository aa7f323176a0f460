import { Filter } from '#engine/filter/filter';
import { Mgr } from '#game/main/mgr';
import { RechargeRebateItem } from '#game/ui/recharge';
import { YuanOf } from '#game/ways/rechargeRules';

/** `status` of an offer whose first-purchase bonus has been given. */
const bonusTaken = 1;

/** One offer of gold for real money. */
export class RechargeRebateItemExt extends RechargeRebateItem {
  private _product = 0;

  /** The whole cell is a button that spends money. Marked as a button, so that fast repeated taps buy only once. */
  override get isPressable(): boolean {
    return true;
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(true);
    this.OnClick(() => Mgr.recharge.Recharge(this._product));
  }

  /** The first purchase gives the same amount again as a bonus. `place` is the number of the offer, from 1. */
  SetData(product: number, { gold, status }: { gold: number; status?: number }): void {
    this._product = product;
    this.SetSelect(false);
    // The player's remaining credit doesn't cover it.
    if (gold > Mgr.recharge.credit) Filter.GrayScale(this);
    else Filter.UnGray(this);
    this.img1.visible = status !== bonusTaken;
    this.labGold.SetText(gold);
    this.labGiveValue.SetText(gold);
    this.imgBg.SetImage(`other/touzi/image/yuanbaoicon/${product}.png`);
    this.labRechage.FormatHtmlText(Math.floor(YuanOf(gold)));
  }

  SetSelect(isChosen: boolean): void {
    this.imgSelect.visible = isChosen;
  }
}
