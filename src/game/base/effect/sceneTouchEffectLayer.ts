import { MAnimationObject } from '#engine/animation/animationObject';
import { MCachePool } from '#engine/common/mCachePool';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Node } from '#platform/node';
import type { Point } from '#platform/point';
import type { Touch } from '#platform/touch';
import { EffectUtil } from './effectUtil';

const rippleEffect = 999;
const playSpeed = 0.3;
/** Fingers that land within it make one ripple. */
const apart = 100;

/** The ripple under a finger that lands on the screens. It lies above everything and takes no touch away. */
export class SceneTouchEffectLayer extends Node {
  private readonly _pool = new MCachePool<MAnimationObject>();
  /** Where the ripple is to come; null when the touch was the map's. */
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
    // The screens and the map hear of this touch after this layer; by the next pass it is known whose it was.
    TimerUtil.NextFrame(() => this._Check(point));
    return true;
  }

  private _Check(point: Point): void {
    const now = TimerUtil.GetTimer();
    if (!this._markShow || now - this.toucheTime < apart) return;
    this.toucheTime = now;
    this.ShowScreenTouchedEffect(point);
  }

  /** The touch is the map's. */
  CancelMark(): void {
    this._markShow = null;
  }

  ShowScreenTouchedEffect({ x, y }: Point): void {
    let ripple = this._pool.Gain();
    if (!ripple) {
      ripple = new MAnimationObject();
      this.addChild(ripple);
    }
    ripple.SetResUrlBase(EffectUtil.GetEffectUrl(EffectUtil.ENUM_TYPE_UI, rippleEffect));
    ripple.SetPlaySpeedScale(playSpeed);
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
