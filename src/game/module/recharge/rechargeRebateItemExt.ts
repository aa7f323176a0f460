import { Filter } from '#engine/filter/filter';
import { Mgr } from '#game/main/mgr';
import { RechargeRebateItem } from '#game/ui/recharge';
import { YuanOf } from '#game/ways/rechargeRules';

const taken = 1;

export class RechargeRebateItemExt extends RechargeRebateItem {
  private _place = 0;

  /** The whole of it is a button, and it costs: whoever taps on before he can have seen his gold has bought once. */
  override get isPressable(): boolean {
    return true;
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(true);
    this.OnClick(() => Mgr.recharge.Recharge(this._place));
  }

  /** As much again comes on top of it, once. */
  SetData(place: number, { gold, status }: { gold: number; status?: number }): void {
    this._place = place;
    this.SetSelect(false);
    // What the house doesn't lend today.
    if (gold > Mgr.recharge.credit) Filter.GrayScale(this);
    else Filter.UnGray(this);
    this.img1.visible = status !== taken;
    this.labGold.SetText(gold);
    this.labGiveValue.SetText(gold);
    this.imgBg.SetImage(`other/touzi/image/yuanbaoicon/${place}.png`);
    this.labRechage.FormatHtmlText(Math.floor(YuanOf(gold)));
  }

  SetSelect(isChosen: boolean): void {
    this.imgSelect.visible = isChosen;
  }
}
