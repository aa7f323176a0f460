/*
 * Moves a thrown object along two hops by a repeating timer and hands its own object back to a
 * pool at the end. `Create` ends a flight that the target is still in, then `Start` sets up the
 * first hop and the timer. `_MoveAlongHop` works out the position from the time passed, starts the
 * second hop and finally calls `OnFlyEnd`. That is the one way out, also for a destroyed object or
 * `DisposeAll`, and it unlinks the object before the effect is pooled.
 */
import { MCachePool, type Poolable } from '#engine/common/mCachePool';
import { ToolMap } from '#engine/common/toolMap';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';

/** In seconds. */
const stepSeconds = 0.03;

/** An object that can be thrown back. */
interface ThrowableObject extends Node {
  nMoveSpeed: number;
  flyEffect: { OnFlyEnd(): void } | null;
  SetObjectHeightPos(height: number): void;
}

/** Throws a killed object away from its killer: two hops over the ground, up to the next wall. */
export class FlyBackEffect implements Poolable {
  static readonly FLY_DIS1 = 140;
  static readonly FLY_DIS2 = 110;
  static readonly SPEED_SCALE1 = 2;
  static readonly SPEED_SCALE2 = 2.2;
  static readonly STORM = 1.3;
  static readonly TYPE_STORM = 1;

  static readonly pool = new MCachePool<FlyBackEffect>();
  /**
   * The flights that are running. An effect leaves this list at the moment it enters the pool.
   */
  static readonly oList: FlyBackEffect[] = [];

  private _objV: ThrowableObject | null = null;
  /** Direction in radians. On the map y grows downward. */
  private _angle = 0;
  private _startPos: Point = { x: 0, y: 0 };
  private _targetPos: Point = { x: 0, y: 0 };
  private _startTime = 0;
  private _totalTime = 0;
  /**
   * Stays set for the rest of the throw, the second hop included.
   */
  private _isBlocked = false;
  private isFirst = true;
  private _type = 0;
  /**
   * 0 if no flight is running, which makes a repeated `OnFlyEnd` harmless.
   */
  private _timerUpdateId = 0;

  static Create(src: Node, tar: ThrowableObject, type: number): FlyBackEffect {
    // Otherwise two timers would move the object, and the older flight would clear the `flyEffect`
    // of the newer one at its end.
    tar.flyEffect?.OnFlyEnd();
    const effect = FlyBackEffect.pool.Gain() ?? new FlyBackEffect();
    effect.Start(tar, Math.atan2(src.y - tar.y, tar.x - src.x), type);
    FlyBackEffect.oList.push(effect);
    return effect;
  }

  static Delete(effect: FlyBackEffect): void {
    // An effect that is not in the list is not recycled, so it can't enter the pool twice.
    const index = FlyBackEffect.oList.indexOf(effect);
    if (index < 0) return;
    FlyBackEffect.oList.splice(index, 1);
    FlyBackEffect.pool.Recycle(effect);
  }

  static DisposeAll(): void {
    // Goes over a copy, because `OnFlyEnd` removes the effect from `oList`.
    for (const effect of [...FlyBackEffect.oList].reverse()) effect.OnFlyEnd();
  }

  Start(objV: ThrowableObject, angle: number, type: number): void {
    this._objV = objV;
    objV.flyEffect = this;
    this._angle = angle;
    this._type = type;
    this._isBlocked = false;
    this.isFirst = true;
    this._StartHop();
    this._timerUpdateId = TimerUtil.TimeUpdate(this._MoveAlongHop, this, stepSeconds);
  }

  private get _hopLengthPx(): number {
    return this.isFirst ? FlyBackEffect.FLY_DIS1 : FlyBackEffect.FLY_DIS2;
  }

  private _StartHop(): void {
    const { x, y, nMoveSpeed } = this._objV!;
    const stormFactor = this._type === FlyBackEffect.TYPE_STORM ? FlyBackEffect.STORM : 1;
    const length = this._hopLengthPx * stormFactor;
    const speed = nMoveSpeed * (this.isFirst ? FlyBackEffect.SPEED_SCALE1 : FlyBackEffect.SPEED_SCALE2) * stormFactor;
    this._startPos = { x, y };
    this._targetPos = {
      x: Math.round(x + length * Math.cos(this._angle)),
      y: Math.round(y - length * Math.sin(this._angle)),
    };
    // The storm factor is in both length and speed and cancels out: at a move speed of 200 the
    // first hop takes 140 / 400 s = 350 ms, or 182 / 520 s = 350 ms in a storm.
    this._totalTime = (length / speed) * 1000;
    this._startTime = TimerUtil.GetTimer();
  }

  private _MoveAlongHop(): void {
    const object = this._objV;
    if (!object) return;
    if (object.destroyed) {
      this.OnFlyEnd();
      return;
    }
    // Taken from the clock and not from a count of steps, so late ticks don't lengthen the hop.
    // The limit of 1 keeps the object from overshooting.
    const share = Math.min(1, (TimerUtil.GetTimer() - this._startTime) / this._totalTime);
    const { _startPos: from, _targetPos: to } = this;
    const x = from.x + (to.x - from.x) * share;
    const y = from.y + (to.y - from.y) * share;
    // Nodes have negative y on the map, while grid cells count downward from 0.
    const cell = ToolMap.PixPt2GridPt(x, -y);
    this._isBlocked ||= !Mgr.sceneMap.IsGridCanMove(cell.x, cell.y);
    if (!this._isBlocked) object.setPosition(x, y);
    // The peak is a third of the hop's length without the storm factor, about 47 px and then 37. A
    // blocked object still rises and falls on the spot, and the last step puts it exactly on the
    // ground.
    object.SetObjectHeightPos(share < 1 ? (Math.sin(Math.PI * share) * this._hopLengthPx) / 3 : 0);
    if (share < 1) return;
    if (this.isFirst) {
      this.isFirst = false;
      this._StartHop();
    } else this.OnFlyEnd();
  }

  OnFlyEnd(): void {
    if (!this._timerUpdateId) return;
    TimerUtil.ClearTimeUpdate(this._timerUpdateId);
    this._timerUpdateId = 0;
    this._objV!.flyEffect = null;
    this._objV = null;
    // Comes last, since from here on the pool may give this effect to another throw.
    FlyBackEffect.Delete(this);
  }

  OnRevert(): void {}
  /**
   * Nothing to reset here: `Start` and `_StartHop` set each field anew.
   */
  OnRecycle(): void {}
  Dispose(): void {}
}

FlyBackEffect.pool.SetSize(20);
