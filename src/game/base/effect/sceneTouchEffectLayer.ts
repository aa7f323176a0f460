import { MAnimationObject } from '#engine/animation/animationObject';
import { MCachePool } from '#engine/common/mCachePool';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Node } from '#platform/node';
import type { Point } from '#platform/point';
import type { Touch } from '#platform/touch';
import { EffectUtil } from './effectUtil';

const rippleEffectId = 999;
const frameDelayFactor = 0.3;
/** Of several touches in one frame only the first makes a ripple: the others are checked within this time. */
const minIntervalMs = 100;

/** Shows a ripple where a touch begins on a screen, but not on the map. It lies above everything and takes no touch. */
export class SceneTouchEffectLayer extends Node {
  private readonly _pool = new MCachePool<MAnimationObject>();
  /** Place of the next ripple; null if the touch was on the map. */
  private _markShow: Point | null = null;
  toucheTime = 0;

  constructor() {
    super();
    this.name = 'touchEffect';
    this._pool.SetSize(8);
    this.onTouch({ swallow: false, began: (touch) => this.onTouchBegan(touch) });
  }

  onTouchBegan({ x, y }: Touch): boolean {
    this.toucheTime = TimerUtil.GetTimer() - 1000;
    const point = { x, y };
    this._markShow = point;
    // Screens and map get the touch after this layer. Only in the next frame it is known which of them took it.
    TimerUtil.NextFrame(() => this._ShowIfMarked(point));
    return true;
  }

  private _ShowIfMarked(point: Point): void {
    const now = TimerUtil.GetTimer();
    if (!this._markShow || now - this.toucheTime < minIntervalMs) return;
    this.toucheTime = now;
    this.ShowScreenTouchedEffect(point);
  }

  /** Called when the touch was on the map. */
  CancelMark(): void {
    this._markShow = null;
  }

  ShowScreenTouchedEffect({ x, y }: Point): void {
    let ripple = this._pool.Gain();
    if (!ripple) {
      ripple = new MAnimationObject();
      this.addChild(ripple);
    }
    ripple.SetResUrlBase(EffectUtil.GetEffectUrl(EffectUtil.ENUM_TYPE_UI, rippleEffectId));
    ripple.SetPlaySpeedScale(frameDelayFactor);
    ripple.SetData(this);
    ripple.setPosition(x, y);
    ripple.visible = true;
    ripple.DoAction('stand', 0);
  }

  CallbackAnimationPlayEnd(ripple: MAnimationObject): void {
    ripple.visible = false;
    if (!ripple.bCahce) this._pool.Recycle(ripple);
  }
}
