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
  /** True if another player asks. The Enter key doesn't answer it. */
  isFromOtherPlayer?: boolean;
  /** Dialogs with the same subject are withdrawn together, see `WithdrawAbout`. */
  subject?: string;
}

interface Dialog {
  html: string;
  type: string;
  args: AlertArgs | null;
  alian: number;
  isRight: boolean;
  /** The titles of the buttons. */
  titles: readonly [on: string, off: string];
}

const centerAlignment = 1;
const defaultTitles = ['确定', '取消'] as const;

/** Dialogs are shown one after the other. The first stays in the list until it is answered. */
const queue: Dialog[] = [];
let latestDialog: Dialog | null = null;
let shownDialog: Dialog | null = null;

/** Adds a dialog to the queue. One with the same text is replaced. */
function Enqueue(dialog: Dialog): void {
  latestDialog = dialog;
  const sameIndex = queue.findIndex(({ html }) => html === dialog.html);
  if (sameIndex < 0) queue.push(dialog);
  else {
    if (queue[sameIndex] === shownDialog) shownDialog = null;
    queue[sameIndex] = dialog;
  }
}

function ShowNext(): void {
  const next = queue[0];
  if (!next || next === shownDialog) return;
  shownDialog = next;
  const alert = Mgr.uiMgr.ShowPanelByType('AlertExt');
  const position = next.isRight && alert.GetLayoutPos();
  if (position) alert.setPosition(position.x + alert.uiWidth, position.y);
  alert.SetData(next.html, next.type, next.args, next.alian);
  alert.SetButtonTitle(...next.titles);
}

/** The dialog of the game (系统提示): it shows a message or asks for a decision. */
export class AlertExt extends Alert {
  override showLayerType: number = PanelLayer.TIP;
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  _type: string = TipsEnum.BUTTON_SURE;
  _args: AlertArgs | null = null;
  _alian = centerAlignment;
  _onBtnTitle: string = defaultTitles[0];
  _offBtnTitle: string = defaultTitles[1];
  _leftPt: Point = { x: 0, y: 0 };
  _rightPt: Point = { x: 0, y: 0 };
  _centerPt: Point = { x: 0, y: 0 };
  _onTime = 0;
  _offTime = 0;
  _onTimerId = 0;
  _offTimerId = 0;
  private _html: string | null = null;
  private _isBuilt = false;
  private _textY = 0;

  static Show(html: string, type?: string, args?: AlertArgs | null, alian?: number, isRight = false): void {
    Enqueue({
      html,
      type: type || TipsEnum.BUTTON_SURE,
      args: args ?? null,
      alian: alian || centerAlignment,
      isRight,
      titles: defaultTitles,
    });
    ShowNext();
  }

  /** Closes a dialog whose reason no longer exists. */
  static Withdraw(html: string): void {
    const queueIndex = queue.findIndex((question) => question.html === html);
    if (queueIndex >= 0 && queue[queueIndex] === shownDialog) Mgr.uiMgr.HidePanelByType('AlertExt');
    else if (queueIndex >= 0) queue.splice(queueIndex, 1);
  }

  /** Withdraws all dialogs about a subject, for example after the player has joined a team. */
  static WithdrawAbout(subject: string): void {
    for (const { html, args } of [...queue]) if (args?.subject === subject) AlertExt.Withdraw(html);
  }

  /** Removes all dialogs when the player leaves the game. */
  static Clear(): void {
    queue.length = 0;
    Mgr.uiMgr.HidePanelByType('AlertExt');
    latestDialog = shownDialog = null;
  }

  /** Changes the button titles of the dialog that was added last. */
  static SetButtonTitle(on?: string | null, off?: string | null): void {
    if (!latestDialog) return;
    latestDialog.titles = [on ?? latestDialog.titles[0], off ?? latestDialog.titles[1]];
    if (latestDialog === shownDialog) Mgr.uiMgr.GetPanelByType('AlertExt')?.SetButtonTitle(on, off);
  }

  static NoEnoughGold(amount?: number): void {
    const missingGoldText = `元宝不足，还需要${TextUtil.AddColor('{1}元宝', '2ed515')}`;
    const text = amount ? TextUtil.FormatStr(missingGoldText, [amount]) : '元宝不足';
    AlertExt.Show(text, TipsEnum.BUTTON_SURE, { _onFunc: () => OpenFuncUtil.OpenRecharge() }, centerAlignment);
    AlertExt.SetButtonTitle('前往充值');
  }

  override Init(): void {
    super.Init();
    const { btnSure, btnFalse } = this;
    this._leftPt = { x: btnSure.x, y: btnSure.y };
    this._rightPt = { x: btnFalse.x, y: btnFalse.y };
    this._centerPt = { x: (this.uiWidth - btnFalse.uiWidth) / 2, y: btnSure.y };
    this._textY = this.labCue.y;
    this.labName.SetString('系统提示');
    this.btnClose.OnClick(() => this._Answer('_offFunc'));
    btnSure.OnClick(() => this._Answer('_onFunc'));
    btnFalse.OnClick(() => this._Answer('_offFunc'));
    onKey(this, {
      down: (key) => {
        if (key !== 'Enter' || !this.isVisibleInScene || this._args?.isFromOtherPlayer || touches.isNew(this)) return;
        this._Answer(btnSure.visible ? '_onFunc' : '_offFunc');
      },
    });
    this._isBuilt = true;
    if (this._html != null) this._ShowContent();
  }

  /** The Back key refuses another player only once the question has been seen. It may have been meant for a window. */
  override GoBack(): boolean {
    return (!!this._args?.isFromOtherPlayer && touches.isNew(this)) || super.GoBack();
  }

  /** The dialog closes before the callback runs, since the callback may open the next dialog. */
  private _Answer(answer: '_onFunc' | '_offFunc'): void {
    const args = this._args;
    this._args = null;
    Mgr.uiMgr.HidePanel(this);
    args?.[answer]?.();
    ShowNext();
  }

  override OnHide(): void {
    super.OnHide();
    this.ClearTimerOn();
    this.ClearTimerOff();
    queue.shift();
    shownDialog = null;
    if (queue.length) TimerUtil.NextFrame(ShowNext);
  }

  SetData(html: string, type: string = TipsEnum.BUTTON_SURE, args?: AlertArgs | null, alian?: number): void {
    touches.markChanged(this);
    if (args?.isFromOtherPlayer) touches.markUnexpected(this);
    this._html = html;
    this._type = type || TipsEnum.BUTTON_SURE;
    this._args = args ?? null;
    this._alian = alian || centerAlignment;
    [this._onBtnTitle, this._offBtnTitle] = defaultTitles;
    if (this._isBuilt) this._ShowContent();
  }

  private _ShowContent(): void {
    const { labCue, btnSure, btnFalse, _type: type, _args: args } = this;
    labCue.SetTextAlign(this._alian);
    labCue.SetString(this._html ?? '');
    labCue.y = this._textY - (labCue.GetHeight() - labCue.GetTextHeight()) / 2;
    const hasTwoButtons = type === TipsEnum.BUTTON_SURE_AND_FALSE;
    if (hasTwoButtons || type === TipsEnum.BUTTON_SURE || type === TipsEnum.BUTTON_FALSE) {
      btnSure.visible = type !== TipsEnum.BUTTON_FALSE;
      btnFalse.visible = type !== TipsEnum.BUTTON_SURE;
      const [surePt, falsePt] = hasTwoButtons ? [this._leftPt, this._rightPt] : [this._centerPt, this._centerPt];
      btnSure.setPosition(surePt.x, surePt.y);
      btnFalse.setPosition(falsePt.x, falsePt.y);
    }
    this._ShowTitles();
    this.ClearTimerOn();
    this.ClearTimerOff();
    this._onTime = args?._onTime ?? 0;
    this._offTime = args?._offTime ?? 0;
    if (this._onTime > 0) this._onTimerId = TimerUtil.CountDown(this.OnTimer, this, this._onTime - 1);
    if (this._offTime > 0) this._offTimerId = TimerUtil.CountDown(this.OffTimer, this, this._offTime - 1);
    if (this._onTimerId) this.OnTimer();
    // The first timer may have run out already, and its callback may have opened the next dialog.
    if (this._offTimerId && this._args === args) this.OffTimer();
  }

  SetButtonTitle(on?: string | null, off?: string | null): void {
    this._onBtnTitle = on ?? this._onBtnTitle;
    this._offBtnTitle = off ?? this._offBtnTitle;
    if (this._isBuilt) this._ShowTitles();
  }

  private _ShowTitles(): void {
    const CountdownText = (timer: number, seconds: number) => (timer ? ` (${seconds}秒)` : '');
    this.btnSure.SetTitleText(this._onBtnTitle + CountdownText(this._onTimerId, this._onTime));
    this.btnFalse.SetTitleText(this._offBtnTitle + CountdownText(this._offTimerId, this._offTime));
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
