import { Mgr } from '#game/main/mgr';
import { RechargeRebateItem } from '#game/ui/recharge';

const goldPerYuan = 500;
const taken = 1;

export class RechargeRebateItemExt extends RechargeRebateItem {
  private _place = 0;

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(true);
    this.OnClick(() => Mgr.recharge.Recharge(this._place));
  }

  /** As much again comes on top of it, once. */
  SetData(place: number, { gold, status }: { gold: number; status?: number }): void {
    this._place = place;
    this.SetSelect(false);
    this.img1.visible = status !== taken;
    this.labGold.SetText(gold);
    this.labGiveValue.SetText(gold);
    this.imgBg.SetImage(`other/touzi/image/yuanbaoicon/${place}.png`);
    this.labRechage.FormatHtmlText(Math.floor(gold / goldPerYuan));
  }

  SetSelect(isChosen: boolean): void {
    this.imgSelect.visible = isChosen;
  }
}
