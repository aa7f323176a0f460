import { ToolBase } from '#engine/tool/toolBase';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { type Action, progress } from '#platform/action';
import { Node } from '#platform/node';
import { Program } from '#platform/program';
import { Sprite } from '#platform/sprite';

const coverUrl = 'other/zhujiemian/image/new/jinengzhrzhao.png';
const digitsUrl = 'other/zhujiemian/image/num3/0.png';
const tick = 0.1;

/** Wiped away clockwise from the top; how much is left travels in the picture's own colour. */
const sweep = `uniform vec4 uFrame;
vec4 shade(vec2 at, vec4 color) {
  vec2 from = (at - uFrame.xy) / uFrame.zw - .5;
  float turn = atan(-from.x, from.y) / 6.2831853 + .5;
  float wiped = 1. - color.r / max(color.a, .004);
  vec4 veil = texel(at);
  return vec4(veil.rgb, veil.a * 1.25) * color.a * smoothstep(wiped - .004, wiped + .004, turn);
}`;
let program: Program | undefined;

/** How long a button has to wait: a veil that is wiped away around its middle, and the seconds. */
export class CdUtil extends Node {
  isCd = false;
  cdTime = 0;
  cdUpdateId = 0;
  /** What the press of its button comes back to. */
  cdscale = 1;
  private _cdEndTime = 0;
  private readonly _cover = new Sprite();
  private readonly _cdLabel = new MUIImageLabel();
  private _sweep: Action | null = null;

  constructor() {
    super();
    this.name = 'CdUtil';
    this.setContentSize(90, 90);
    this.setAnchor(0.5, 0.5);
    this._cover.setPosition(45, 45);
    this.addChild(this._cover);
    UIRes.WhenFrame(coverUrl, this._cover, (frame) => {
      const { x0, y0, x2, y2 } = frame.cut(false, false).uvs;
      program ??= new Program('cooldown', sweep, { uFrame: { value: [0, 0, 1, 1], type: 'vec4<f32>' } });
      program.set('uFrame', [x0, y0, x2 - x0, y2 - y0]);
      this._cover.shader = program;
      this._cover.frame = frame;
    });
    this._cdLabel.SetImageUrl(digitsUrl);
    this.addChild(this._cdLabel, 1);
    this._cdLabel.visible = false;
    this.SetPercentage(0);
  }

  /** How much of the veil is there. */
  SetPercentage(percent: number): void {
    this._cover.visible = percent > 0;
    this._cover.color = Math.round((Math.min(100, percent) * 255) / 100) * 0x10000;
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
