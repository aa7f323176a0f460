import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { RonglianTips2 } from '#game/ui/smelt';

/** The dialog that asks before precious gear is melted. */
export class RonglianTips2Ext extends RonglianTips2 {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _onConfirmed: (() => void) | null = null;

  override Init(): void {
    super.Init();
    this.sbtnGouxuan.SetButtonState(STATE_UNCHECK);
    this.btnFalse.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.btnSure.OnClick(() => {
      Mgr.melting.isTips = this.sbtnGouxuan.GetState() !== STATE_CHECK;
      Mgr.uiMgr.HidePanel(this);
      this._onConfirmed?.();
    });
  }

  SetData(onConfirmed: () => void): void {
    this._onConfirmed = onConfirmed;
  }
}
