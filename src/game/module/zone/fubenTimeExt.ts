import { JXLAYOUT_U } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { FubenTime } from '#game/ui/zone';

const gap = 10;
/** Interval between two updates, in seconds. */
const updateSeconds = 0.2;
const Now = () => Mgr.login.GetServerTime() / 1000;
const Digits = (seconds: number) =>
  [seconds / 3600, (seconds / 60) % 60, seconds % 60].map((part) => `${Math.floor(part)}`.padStart(2, '0')).join(':');

/** The time that a dungeon has left, at the top of the window. */
export class FubenTimeExt extends FubenTime {
  override showLayerType: number = PanelLayer.FIX;
  private _ends = 0;
  private _left = 0;
  private _timer = 0;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_U;
    // Beside the portraits, and below the exit button.
    this.layoutCom.layoutOffx = 280;
    this.layoutCom.layoutOffy = -112;
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    this.SetSoundName(null);
  }

  SetZoneData(seconds: number): void {
    this._ends = Now() + seconds;
    this._timer ||= TimerUtil.TimeUpdate(() => this._Draw(this._ends - Now()), this, updateSeconds);
    this._Draw(seconds);
  }

  private _Draw(left: number): void {
    // Rounded like the tracker's time.
    this._left = Math.max(0, Math.ceil(left));
    if (!this._left) this._Stop();
    const { labCue, labTime } = this;
    labTime.FormatHtmlText(Digits(this._left));
    labCue.x = (this.uiWidth - labCue._textWidth - gap - labTime._textWidth) / 2;
    labTime.x = labCue.x + labCue._textWidth + gap;
  }

  private _Stop(): void {
    TimerUtil.ClearTimeUpdate(this._timer);
    this._timer = 0;
  }

  OnOutZone(): void {
    if (this._left <= 0) return;
    this._left = 0;
    this._Stop();
    Mgr.uiMgr.GetPanelByType('FubenTimeCueExt')?.ClearTime();
  }
}
