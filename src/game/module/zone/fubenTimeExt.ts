import { JXLAYOUT_U } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { FubenTime } from '#game/ui/zone';

const gapPx = 10;
/** Interval between two updates, in seconds. */
const updateSeconds = 0.2;
/** Not the server's clock, which the next heartbeat may set anew. */
const ClockSeconds = () => TimerUtil.GetTimer() / 1000;
const FormatTime = (seconds: number) =>
  [seconds / 3600, (seconds / 60) % 60, seconds % 60].map((part) => `${Math.floor(part)}`.padStart(2, '0')).join(':');

/** The remaining time of a dungeon, at the top of the window. */
export class FubenTimeExt extends FubenTime {
  override showLayerType: number = PanelLayer.FIX;
  private _endsAtSeconds = 0;
  private _timer = 0;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_U;
    // To the right of the portraits, below the exit button.
    this.layoutCom.layoutOffx = 280;
    this.layoutCom.layoutOffy = -112;
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    this.SetSoundName(null);
  }

  SetZoneData(seconds: number): void {
    this._endsAtSeconds = ClockSeconds() + seconds;
    this._timer ||= TimerUtil.TimeUpdate(
      () => this._ShowTime(this._endsAtSeconds - ClockSeconds()),
      this,
      updateSeconds,
    );
    this._ShowTime(seconds);
  }

  private _ShowTime(left: number): void {
    // Rounded like the tracker's time.
    const secondsLeft = Math.max(0, Math.ceil(left));
    if (!secondsLeft) this._StopTimer();
    const { labCue, labTime } = this;
    labTime.FormatHtmlText(FormatTime(secondsLeft));
    labCue.x = (this.uiWidth - labCue._textWidth - gapPx - labTime._textWidth) / 2;
    labTime.x = labCue.x + labCue._textWidth + gapPx;
  }

  private _StopTimer(): void {
    TimerUtil.ClearTimeUpdate(this._timer);
    this._timer = 0;
  }

  OnOutZone(): void {
    this._StopTimer();
  }
}
