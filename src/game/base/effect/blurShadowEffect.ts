import type { MAnimationGroup } from '#engine/animation/animationGroup';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';

/** An object that can leave a trail. */
interface TrailOwner extends Node {
  oAnimGroup: MAnimationGroup | null;
}

/** By the object itself, since its `nGid` may have changed when it stops. */
const trails = new Map<TrailOwner, BlurShadowEffect>();

/** After-images of a dash: they stay on the ground and fade. */
export class BlurShadowEffect {
  private readonly _shadowArr: Sprite[] = [];
  private _isRunning = true;
  private readonly _timerId: number;

  private constructor(
    private readonly _oCo: TrailOwner,
    private readonly _maxCount = 7,
    private readonly _startAlpha = 128,
    interval = 0.12,
  ) {
    this._timerId = TimerUtil.TimeUpdate(this._UpdateShadows, this, interval);
  }

  /** For tests that look for leaks. */
  static get count(): number {
    return trails.size;
  }

  static StartShadow(object: TrailOwner): void {
    const trail = trails.get(object);
    if (trail) trail._isRunning = true;
    else trails.set(object, new BlurShadowEffect(object));
  }

  /** Adds no more after-images. Those that exist fade. */
  static StopShadow(object: TrailOwner): void {
    const trail = trails.get(object);
    if (trail) trail._isRunning = false;
  }

  private _UpdateShadows(): void {
    const shadows = this._shadowArr;
    if (shadows.length >= this._maxCount) shadows.shift()!.destroy();
    for (let i = shadows.length - 1; i >= 0; i--) {
      const opacity = shadows[i].opacity - this._startAlpha / this._maxCount;
      if (opacity > 0) shadows[i].opacity = opacity;
      else shadows.splice(i, 1)[0].destroy();
    }
    if (this._isRunning && !this._oCo.destroyed) this._AddShadow();
    else if (!shadows.length) {
      TimerUtil.ClearTimeUpdate(this._timerId);
      trails.delete(this._oCo);
    }
  }

  private _AddShadow(): void {
    const body = this._oCo.oAnimGroup?.oBaseAnimObj;
    if (!body?.frame) return;
    const shadow = new Sprite(body.frame);
    shadow.flipX = body.flipX;
    shadow.opacity = this._startAlpha;
    shadow.setPosition(this._oCo.x, this._oCo.y);
    this._shadowArr.push(shadow);
    Mgr.sceneLayer.AddBottom(shadow);
  }
}
