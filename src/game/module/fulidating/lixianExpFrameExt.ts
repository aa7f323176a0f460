import { Mgr } from '#game/main/mgr';
import { LixianExpFrame } from '#game/ui/fulidating';

const words = '二三四五六七八九十';

/** The same dream, as often as a patron may tell it. */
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
    const isHis = Mgr.player.mainPlayer.VIP >= vip;
    const isWaiting = totalTime > 0;
    this.btnGet.visible = this.imgLit.visible = isWaiting && isHis;
    this.labCue1.visible = isWaiting && !isHis;
    this.labCue1.FormatHtmlText(vip);
    this.imgGet.visible = !isWaiting;
    this.labExp.SetText(exp * rate);
    this.labCue.FormatHtmlText(vip);
    this.labCue2.SetText(rate > 1 ? `${words[rate - 2]}倍收益` : '基本收益');
  }
}
