import { Mgr } from '#game/main/mgr';
import { JihuomaMain } from '#game/ui/fulidating';
import { MainButtonLight } from '#game/utils/mainButtonLight';

/** Welfare page (激活码兑换): exchanges activation codes for rewards. */
export class JihuomaMainExt extends JihuomaMain {
  override Init(): void {
    super.Init();
    this.editTxt.setPlaceHolder('输入CDKEY');
    this.btnGet.OnClick(() => this._RedeemCode());
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnGet);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnGet);
  }

  private _RedeemCode(): void {
    const code = this.editTxt.GetText();
    if (code) Mgr.card.SendReqCardToServerMessage(code);
    this.editTxt.SetText('');
  }
}
