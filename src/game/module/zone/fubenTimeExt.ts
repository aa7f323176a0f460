import { JXLAYOUT_RU } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { FubenTime } from '#game/ui/zone';
import { TextUtil } from '#game/utils/textUtil';

const gapPx = 10;
const updateIntervalSeconds = 0.2;

/** The remaining time of a dungeon, at the top of the window. */
export class FubenTimeExt extends FubenTime {
  override showLayerType: number = PanelLayer.FIX;
  private _endsAtMs = 0;
  private _timer = 0;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_RU;
    // Left of the map, below the exit button, where no boss speaks.
    this.layoutCom.layoutOffx = -133;
    this.layoutCom.layoutOffy = -112;
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    this.SetSoundName(null);
  }

  SetZoneData(seconds: number): void {
    this._endsAtMs = TimerUtil.GetTimer() + Math.round(seconds * 1000);
    this._timer ||= TimerUtil.TimeUpdate(this._ShowTime, this, updateIntervalSeconds);
    this._ShowTime();
  }

  private _ShowTime(): void {
    // Rounded like the tracker's time.
    const secondsLeft = Math.max(0, Math.ceil((this._endsAtMs - TimerUtil.GetTimer()) / 1000));
    if (!secondsLeft) this.OnOutZone();
    const { labCue, labTime } = this;
    labTime.FormatHtmlText(TextUtil.SecondToHMS2(secondsLeft));
    labCue.x = (this.uiWidth - labCue._textWidth - gapPx - labTime._textWidth) / 2;
    labTime.x = labCue.x + labCue._textWidth + gapPx;
  }

  /** Stops the time. */
  OnOutZone(): void {
    TimerUtil.ClearTimeUpdate(this._timer);
    this._timer = 0;
  }
}
