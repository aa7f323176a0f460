import { ToolBase } from '#engine/tool/toolBase';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { ClockwiseWipe } from '#game/utils/clockwiseWipe';
import { type Action, progress } from '#platform/action';
import { Node } from '#platform/node';

const coverUrl = 'other/zhujiemian/image/new/jinengzhrzhao.png';
const digitsUrl = 'other/zhujiemian/image/num3/0.png';
const tick = 0.1;

/** How long a button has to wait: a veil that is wiped away around its middle, and the seconds. */
export class CdUtil extends Node {
  isCd = false;
  cdTime = 0;
  cdUpdateId = 0;
  /** What the press of its button comes back to. */
  cdscale = 1;
  private _cdEndTime = 0;
  private readonly _cover = new ClockwiseWipe(coverUrl);
  private readonly _cdLabel = new MUIImageLabel();
  private _sweep: Action | null = null;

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

  /** How much of the veil is there. */
  SetPercentage(percent: number): void {
    this._cover.SetPercentage(percent);
  }

  /** In milliseconds of the client's clock. */
  CdStart(cdEndTime: number): void {
    if (!cdEndTime || cdEndTime === this._cdEndTime) return;
    this._Stop();
    this._cdEndTime = cdEndTime;
    this.isCd = true;
    this._ReadTime();
    this._sweep = this.runAction(progress(this.cdTime, (share) => this.SetPercentage(100 * (1 - share))));
    this.cdUpdateId = TimerUtil.TimeUpdate(this.OnFrame, this, tick);
    this._cdLabel.visible = true;
    this._ShowSeconds();
  }

  OnFrame(): void {
    this._ReadTime();
    if (this.cdTime <= 0) this.Clear();
    else this._ShowSeconds();
  }

  /** From the clock: after a long frame the button is ready when the skill is. */
  private _ReadTime(): void {
    this.cdTime = (this._cdEndTime - ToolBase.GetTimer()) / 1000;
  }

  private _ShowSeconds(): void {
    const label = this._cdLabel;
    label.SetString(Math.ceil(this.cdTime));
    label.setPosition(45 - label.width / 2, 45 - label.height / 2);
  }

  private _Stop(): void {
    if (this.cdUpdateId) TimerUtil.ClearTimeUpdate(this.cdUpdateId);
    this.cdUpdateId = 0;
    this.stopAction(this._sweep);
  }

  /** Ready at once. */
  Clear(): void {
    this._Stop();
    this.isCd = false;
    this._cdLabel.visible = false;
    this.SetPercentage(0);
  }

  protected override release(): void {
    this._Stop();
  }
}
