import { Mgr } from '#game/main/mgr';
import { LixianExpFrame } from '#game/ui/fulidating';

const rateNumerals = '二三四五六七八九十';

/** A row of the offline experience page: one rate, and the VIP level that it needs. */
export class LixianExpFrameExt extends LixianExpFrame {
  private _rate = 1;

  override Init(): void {
    super.Init();
    this.btnGet.OnClick(() => {
      Mgr.offlineres.SendReqGetOfflineAwardMessage(this._rate);
      Mgr.offlineres.SendReqOpenOfflineAwardPanelMessage();
    });
  }

  SetData(exp: number, vip: number, rate: number, totalTime: number): void {
    this._rate = rate;
    const isVipEnough = Mgr.player.mainPlayer.VIP >= vip;
    const hasExp = totalTime > 0;
    this.btnGet.visible = this.imgLit.visible = hasExp && isVipEnough;
    this.labCue1.visible = hasExp && !isVipEnough;
    this.labCue1.FormatHtmlText(vip);
    this.imgGet.visible = !hasExp;
    this.labExp.SetText(exp * rate);
    this.labCue.FormatHtmlText(vip);
    const numeral = rateNumerals[rate - 2];
    this.labCue2.SetText(numeral ? `${numeral}倍收益` : '基本收益');
  }
}
