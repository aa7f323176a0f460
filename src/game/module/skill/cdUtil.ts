import { ToolBase } from '#engine/tool/toolBase';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { ClockwiseWipe } from '#game/utils/clockwiseWipe';
import { type Action, progress } from '#platform/action';
import { Node } from '#platform/node';

const coverUrl = 'other/zhujiemian/image/new/jinengzhrzhao.png';
const digitsUrl = 'other/zhujiemian/image/num3/0.png';
const updateSeconds = 0.1;

/** The cooldown on a button: a cover that is removed clockwise, and the remaining seconds. */
export class CdUtil extends Node {
  isCd = false;
  cdTime = 0;
  cdUpdateId = 0;
  /** The button's scale, to which the press animation returns. */
  cdscale = 1;
  private _cdEndTime = 0;
  private readonly _cover = new ClockwiseWipe(coverUrl);
  private readonly _cdLabel = new MUIImageLabel();
  private _coverAnimation: Action | null = null;

  constructor() {
    super();
    this.name = 'CdUtil';
    this.setContentSize(90, 90);
    this.setAnchor(0.5, 0.5);
    this._cover.setPosition(45, 45);
    this.addChild(this._cover);
    this._cdLabel.SetImageUrl(digitsUrl);
    this.addChild(this._cdLabel, 1);
    this._cdLabel.visible = false;
    this.SetPercentage(0);
  }

  /** Sets how much of the button is covered. */
  SetPercentage(percent: number): void {
    this._cover.SetPercentage(percent);
  }

  /** Starts the cooldown. `cdEndTime` is in milliseconds of the client's timer. */
  CdStart(cdEndTime: number): void {
    if (!cdEndTime || cdEndTime === this._cdEndTime) return;
    this._StopAnimation();
    this._cdEndTime = cdEndTime;
    this.isCd = true;
    this._UpdateRemainingTime();
    this._coverAnimation = this.runAction(progress(this.cdTime, (share) => this.SetPercentage(100 * (1 - share))));
    this.cdUpdateId = TimerUtil.TimeUpdate(this.OnFrame, this, updateSeconds);
    this._cdLabel.visible = true;
    this._ShowSeconds();
  }

  OnFrame(): void {
    this._UpdateRemainingTime();
    if (this.cdTime <= 0) this.Clear();
    else this._ShowSeconds();
  }

  /** Calculated from the clock, so that the button is ready at the same time as the skill even after a slow frame. */
  private _UpdateRemainingTime(): void {
    this.cdTime = (this._cdEndTime - ToolBase.GetTimer()) / 1000;
  }

  private _ShowSeconds(): void {
    const label = this._cdLabel;
    label.SetString(Math.ceil(this.cdTime));
    label.setPosition(45 - label.width / 2, 45 - label.height / 2);
  }

  private _StopAnimation(): void {
    if (this.cdUpdateId) TimerUtil.ClearTimeUpdate(this.cdUpdateId);
    this.cdUpdateId = 0;
    this.stopAction(this._coverAnimation);
  }

  /** Ends the cooldown. */
  Clear(): void {
    this._StopAnimation();
    this.isCd = false;
    this._cdLabel.visible = false;
    this.SetPercentage(0);
  }

  protected override release(): void {
    this._StopAnimation();
  }
}
