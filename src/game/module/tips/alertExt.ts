import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { Alert } from '#game/ui/tips';
import { TextUtil } from '#game/utils/textUtil';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { onKey } from '#platform/keyboard';
import type { Point } from '#platform/point';
import { touches } from '#platform/touch';
import { TipsEnum } from './tipsEnum';

export interface AlertArgs {
  _onFunc?: (() => void) | null;
  _offFunc?: (() => void) | null;
  /** Seconds after which the button presses itself. */
  _onTime?: number;
  _offTime?: number;
  /** Somebody else wants something: he waits until the player has time for him, and no key says yes to him. */
  isOthers?: boolean;
  /** Of those who want the same, one is answered; the others wait in vain. */
  about?: string;
}

interface Question {
  html: string;
  type: string;
  args: AlertArgs | null;
  alian: number;
  isRight: boolean;
  /** Other words on its buttons. */
  titles: readonly [on: string, off: string];
  askedAt: number;
}

const centre = 1;
const titles = ['确定', '取消'] as const;
/** In milliseconds. */
const glance = 500;

/** Asked one after the other: the first stands there until it is answered. */
const line: Question[] = [];
let latest: Question | null = null;
let shown: Question | null = null;

/** The player's own come before what others want. */
function Queue(question: Question): void {
  const { html, args } = question;
  latest = question;
  const same = line.findIndex((other) => other.html === html);
  if (same >= 0) {
    if (line[same] === shown) shown = null;
    line[same] = question;
    return;
  }
  const others = line.findIndex((other) => other !== shown && other.args?.isOthers);
  line.splice(args?.isOthers || others < 0 ? line.length : others, 0, question);
}

function AskNext(): void {
  const next = line[0];
  if (!next || next === shown) return;
  if (next.args?.isOthers && !Mgr.tips.hasTimeForOthers) {
    TimerUtil.SetTimeout(null, AskNext, glance);
    return;
  }
  let { args } = next;
  if (args?.isOthers && args._offTime) {
    const left = args._offTime - Math.floor((TimerUtil.GetTimer() - next.askedAt) / 1000);
    if (left <= 0) {
      line.shift();
      args._offFunc?.();
      AskNext();
      return;
    }
    args = { ...args, _offTime: left };
  }
  shown = next;
  const alert = Mgr.uiMgr.ShowPanelByType('AlertExt');
  const middle = next.isRight && alert.GetLayoutPos();
  if (middle) alert.setPosition(middle.x + alert.uiWidth, middle.y);
  alert.SetData(next.html, next.type, args, next.alian);
  alert.SetButtonTitle(...next.titles);
}

/** The one message box of the client: a question or a message, each in its turn. */
export class AlertExt extends Alert {
  override showLayerType: number = PanelLayer.TIP;
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  _type: string = TipsEnum.BUTTON_SURE;
  _args: AlertArgs | null = null;
  _alian = centre;
  _onBtnTitle: string = titles[0];
  _offBtnTitle: string = titles[1];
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
    Queue({
      html,
      type: type || TipsEnum.BUTTON_SURE,
      args: args ?? null,
      alian: alian || centre,
      isRight,
      titles,
      askedAt: TimerUtil.GetTimer(),
    });
    AskNext();
  }

  /** What has mended itself needs no answer. */
  static Withdraw(html: string): void {
    const at = line.findIndex((question) => question.html === html);
    if (at >= 0 && line[at] === shown) Mgr.uiMgr.HidePanelByType('AlertExt');
    else if (at >= 0) line.splice(at, 1);
  }

  /** He has gone with somebody. */
  static Lapse(about: string): void {
    for (const { html, args } of [...line]) if (args?.about === about) AlertExt.Withdraw(html);
  }

  /** What others want is asked anew once he has time for it. */
  static PutOff(): void {
    if (!shown?.args?.isOthers) return;
    shown = null;
    Mgr.uiMgr.HidePanelByType('AlertExt');
  }

  /** Nobody is here any more to answer. */
  static Forget(): void {
    line.length = 0;
    Mgr.uiMgr.HidePanelByType('AlertExt');
    latest = shown = null;
  }

  /** Other words on the buttons of the latest question. */
  static SetButtonTitle(on?: string | null, off?: string | null): void {
    if (!latest) return;
    latest.titles = [on ?? latest.titles[0], off ?? latest.titles[1]];
    if (latest === shown) Mgr.uiMgr.GetPanelByType('AlertExt')?.SetButtonTitle(on, off);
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
        if (key !== 'Enter' || !this.isVisibleInScene || this._args?.isOthers || touches.isNew(this)) return;
        this._Answer(btnSure.visible ? '_onFunc' : '_offFunc');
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
    AskNext();
  }

  override OnHide(): void {
    super.OnHide();
    this.ClearTimerOn();
    this.ClearTimerOff();
    if (line[0] === shown) line.shift();
    shown = null;
    if (line.length) TimerUtil.NextFrame(AskNext);
  }

  /** Nobody turns somebody else away by leaving what he himself does. */
  override GoBack(): boolean {
    return this._args?.isOthers || super.GoBack();
  }

  SetData(html: string, type: string = TipsEnum.BUTTON_SURE, args?: AlertArgs | null, alian?: number): void {
    touches.changes(this);
    if (args?.isOthers) touches.comesUnasked(this);
    this._html = html;
    this._type = type || TipsEnum.BUTTON_SURE;
    this._args = args ?? null;
    this._alian = alian || centre;
    [this._onBtnTitle, this._offBtnTitle] = titles;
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
    if (this._onTime > 0) this._onTimerId = TimerUtil.CountDown(this.OnTimer, this, this._onTime - 1);
    if (this._offTime > 0) this._offTimerId = TimerUtil.CountDown(this.OffTimer, this, this._offTime - 1);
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

  OnTimer(left = this._onTime - 1): void {
    this._onTime = left;
    if (left <= 0) this._Answer('_onFunc');
    else this._ShowTitles();
  }

  OffTimer(left = this._offTime - 1): void {
    this._offTime = left;
    if (left <= 0) this._Answer('_offFunc');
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
