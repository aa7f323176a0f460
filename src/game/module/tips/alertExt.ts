import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { Alert } from '#game/ui/tips';
import { TextUtil } from '#game/utils/textUtil';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { onKey } from '#platform/keyboard';
import type { Point } from '#platform/point';
import { TipsEnum } from './tipsEnum';

export interface AlertArgs {
  _onFunc?: (() => void) | null;
  _offFunc?: (() => void) | null;
  /** Seconds after which the button presses itself. */
  _onTime?: number;
  _offTime?: number;
}

const centre = 1;
const sure = '确定';
const cancel = '取消';

/** The one message box of the client: a question or a message, and a new one takes its place. */
export class AlertExt extends Alert {
  override showLayerType: number = PanelLayer.TIP;
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  _type: string = TipsEnum.BUTTON_SURE;
  _args: AlertArgs | null = null;
  _alian = centre;
  _onBtnTitle = sure;
  _offBtnTitle = cancel;
  _leftPt: Point = { x: 0, y: 0 };
  _rightPt: Point = { x: 0, y: 0 };
  _centerPt: Point = { x: 0, y: 0 };
  _onTime = 0;
  _offTime = 0;
  _onTimerId = 0;
  _offTimerId = 0;
  private _html: string | null = null;
  private _isBuilt = false;
  private _cueY = 0;

  static Show(html: string, type?: string, args?: AlertArgs | null, alian?: number, isRight = false): void {
    const alert = Mgr.uiMgr.ShowPanelByType('AlertExt');
    const middle = isRight && alert.GetLayoutPos();
    if (middle) alert.setPosition(middle.x + alert.uiWidth, middle.y);
    alert.SetData(html, type, args, alian);
  }

  /** What has mended itself needs no answer. */
  static Withdraw(html: string): void {
    const alert = Mgr.uiMgr.GetPanelByType('AlertExt');
    if (alert?._html === html) Mgr.uiMgr.HidePanel(alert);
  }

  /** Other words on the buttons, until the next message. */
  static SetButtonTitle(on?: string | null, off?: string | null): void {
    Mgr.uiMgr.GetPanelByType('AlertExt')?.SetButtonTitle(on, off);
  }

  static NoEnoughGold(amount?: number): void {
    const missing = `元宝不足，还需要${TextUtil.AddColor('{1}元宝', '2ed515')}`;
    const text = amount ? TextUtil.FormatStr(missing, [amount]) : '元宝不足';
    AlertExt.Show(text, TipsEnum.BUTTON_SURE, { _onFunc: () => OpenFuncUtil.OpenRecharge() }, centre);
    AlertExt.SetButtonTitle('前往充值');
  }

  override Init(): void {
    super.Init();
    const { btnSure, btnFalse } = this;
    this._leftPt = { x: btnSure.x, y: btnSure.y };
    this._rightPt = { x: btnFalse.x, y: btnFalse.y };
    this._centerPt = { x: (this.uiWidth - btnFalse.uiWidth) / 2, y: btnSure.y };
    this._cueY = this.labCue.y;
    this.labName.SetString('系统提示');
    this.btnClose.OnClick(() => this._Answer('_offFunc'));
    btnSure.OnClick(() => this._Answer('_onFunc'));
    btnFalse.OnClick(() => this._Answer('_offFunc'));
    onKey(this, {
      down: (key) => {
        if (key === 'Enter' && this.isVisibleInScene) this._Answer(btnSure.visible ? '_onFunc' : '_offFunc');
      },
    });
    this._isBuilt = true;
    if (this._html != null) this._Fill();
  }

  /** Hidden first: what the answer leads to may be another alert, and that must stay. */
  private _Answer(answer: '_onFunc' | '_offFunc'): void {
    const args = this._args;
    this._args = null;
    Mgr.uiMgr.HidePanel(this);
    args?.[answer]?.();
  }

  override OnHide(): void {
    super.OnHide();
    this.ClearTimerOn();
    this.ClearTimerOff();
  }

  SetData(html: string, type: string = TipsEnum.BUTTON_SURE, args?: AlertArgs | null, alian?: number): void {
    this._html = html;
    this._type = type || TipsEnum.BUTTON_SURE;
    this._args = args ?? null;
    this._alian = alian || centre;
    this._onBtnTitle = sure;
    this._offBtnTitle = cancel;
    if (this._isBuilt) this._Fill();
  }

  private _Fill(): void {
    const { labCue, btnSure, btnFalse, _type: type, _args: args } = this;
    labCue.SetTextAlign(this._alian);
    labCue.SetString(this._html ?? '');
    labCue.y = this._cueY - (labCue.GetHeight() - labCue.GetTextHeight()) / 2;
    const isBoth = type === TipsEnum.BUTTON_SURE_AND_FALSE;
    if (isBoth || type === TipsEnum.BUTTON_SURE || type === TipsEnum.BUTTON_FALSE) {
      btnSure.visible = type !== TipsEnum.BUTTON_FALSE;
      btnFalse.visible = type !== TipsEnum.BUTTON_SURE;
      const [on, off] = isBoth ? [this._leftPt, this._rightPt] : [this._centerPt, this._centerPt];
      btnSure.setPosition(on.x, on.y);
      btnFalse.setPosition(off.x, off.y);
    }
    this._ShowTitles();
    this.ClearTimerOn();
    this.ClearTimerOff();
    this._onTime = args?._onTime ?? 0;
    this._offTime = args?._offTime ?? 0;
    if (this._onTime > 0) this._onTimerId = TimerUtil.TimeUpdate(this.OnTimer, this, 1);
    if (this._offTime > 0) this._offTimerId = TimerUtil.TimeUpdate(this.OffTimer, this, 1);
    if (this._onTimerId) this.OnTimer();
    // The first may have pressed its button already, and so have opened the next alert.
    if (this._offTimerId && this._args === args) this.OffTimer();
  }

  SetButtonTitle(on?: string | null, off?: string | null): void {
    this._onBtnTitle = on ?? this._onBtnTitle;
    this._offBtnTitle = off ?? this._offBtnTitle;
    if (this._isBuilt) this._ShowTitles();
  }

  private _ShowTitles(): void {
    const Left = (timer: number, seconds: number) => (timer ? ` (${seconds}秒)` : '');
    this.btnSure.SetTitleText(this._onBtnTitle + Left(this._onTimerId, this._onTime));
    this.btnFalse.SetTitleText(this._offBtnTitle + Left(this._offTimerId, this._offTime));
  }

  OnTimer(): void {
    if (--this._onTime <= 0) this._Answer('_onFunc');
    else this._ShowTitles();
  }

  OffTimer(): void {
    if (--this._offTime <= 0) this._Answer('_offFunc');
    else this._ShowTitles();
  }

  ClearTimerOn(): void {
    TimerUtil.ClearTimeUpdate(this._onTimerId);
    this._onTimerId = 0;
  }

  ClearTimerOff(): void {
    TimerUtil.ClearTimeUpdate(this._offTimerId);
    this._offTimerId = 0;
  }
}
