import { MCachePool } from '#engine/common/mCachePool';
import { MGameDefine } from '#engine/common/mGameDefine';
import { Profiler } from '#engine/tool/profiler';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { SceneActiveObject } from '../scene/obj/sceneActiveObject';
import { GetEffectUrl } from './effectUrl';
import { PooledEffect } from './pooledEffect';

const FlightType = { NONE: 0, TO_TARGET: 1, TO_POINT: 2 } as const;
/** A flying effect hits its target at this distance, in map pixels. */
const hitDistancePx = 40;

interface SceneObjectRef {
  nGid: number;
}

/** Called when an effect's flight has ended, before the effect is removed. */
export type OnFlightEnd = (effect: SkillEffect, skillm: unknown, srcGid: number, dstGid: number) => void;

/** An effect of a skill: on a figure, on the ground, or flying to a target. Its creator sets its position. */
export class SkillEffect extends PooledEffect {
  /** When a delayed effect begins; 0 when none waits. */
  nDelayInitTime!: number;
  /** Turns the picture in the direction of the flight. */
  bNeedRotate!: boolean;
  nTweenType!: number;
  /** The skill, which is passed to `onTweenEnd`. */
  oTweenskillm!: unknown;
  nTweensrcgid!: number;
  nTweendstgid!: number;
  nTweenTime!: number;
  nTweenstartTime!: number;
  oTweenStartPos!: Point;
  oTweenToPos!: Point;

  static readonly pool = new MCachePool<SkillEffect>();
  /** Set by the fight's manager. */
  static onTweenEnd: OnFlightEnd | null = null;

  override Init(): void {
    super.Init();
    this.name = 'SkillEffect';
    this.oTweenStartPos = { x: 0, y: 0 };
    this.oTweenToPos = { x: 0, y: 0 };
    this._ClearTween();
  }

  private _ClearTween(): void {
    this.nDelayInitTime = 0;
    this.bNeedRotate = false;
    this.nTweenType = FlightType.NONE;
    this.oTweenskillm = null;
    this.nTweensrcgid = this.nTweendstgid = 0;
    this.nTweenTime = this.nTweenstartTime = 0;
  }

  /** `delaytime` is in milliseconds. The speed is ignored. */
  static Create(
    id: number | string,
    type: number,
    isStand5 = true,
    dir = 0,
    lifetime = isStand5 ? -1 : 0,
    _speed = 1,
    delaytime = 0,
  ): SkillEffect {
    const effect = SkillEffect.pool.Gain() ?? new SkillEffect();
    effect._SetOptions(id, type, isStand5, dir, lifetime);
    if (delaytime > 0) {
      effect.nDelayInitTime = TimerUtil.GetTimer() + delaytime;
      effect._StartTimer();
    } else {
      Profiler.LogFight('SkillEffect.InitSkill');
      effect._BeginEffect();
      Profiler.LogFight('SkillEffect.InitSkill', true);
    }
    return effect;
  }

  static Delete(effect: SkillEffect | null | undefined): void {
    if (effect?.isInUse) SkillEffect.pool.Recycle(effect);
  }

  protected override _ReturnToPool(): void {
    SkillEffect.Delete(this);
  }

  private _BeginEffect(): void {
    this.nDelayInitTime = 0;
    this._StartAnimation(GetEffectUrl(this.nType, this.nId));
  }

  override OnFrame(): void {
    super.OnFrame();
    if (!this.isInUse) return;
    const now = TimerUtil.GetTimer();
    if (this.nDelayInitTime > 0) {
      if (now > this.nDelayInitTime) this._BeginEffect();
    } else if (this.nTweenType !== FlightType.NONE)
      this._UpdateFlight(Math.min(1, (now - this.nTweenstartTime) / this.nTweenTime));
  }

  private _UpdateFlight(share: number): void {
    let isOver = share >= 1;
    if (this.nTweenType === FlightType.TO_TARGET) {
      const target = Mgr.sceneObj.FindObject<SceneActiveObject>(this.nTweendstgid);
      if (target) {
        // The middle of the body, which may have moved.
        this.oTweenToPos.x = target.x;
        this.oTweenToPos.y = -target.y - target.GetStandHeight() / 2;
      }
      const { x, y } = this.oTweenToPos;
      if (!target || Math.hypot(x - this.x, y + this.y) <= hitDistancePx) isOver = true;
      else {
        this.SkillRotate(this.GetRotation(this.oTweenToPos));
        this._MoveAlongFlight(share);
      }
    } else this._MoveAlongFlight(share);
    if (!isOver) return;
    try {
      SkillEffect.onTweenEnd?.(this, this.oTweenskillm, this.nTweensrcgid, this.nTweendstgid);
    } finally {
      SkillEffect.Delete(this);
    }
  }

  private _MoveAlongFlight(share: number): void {
    const { oTweenStartPos: from, oTweenToPos: to } = this;
    this.setPosition(from.x + (to.x - from.x) * share, -(from.y + (to.y - from.y) * share));
  }

  /** Flies at an object of the scene for `ttime` milliseconds, and after it when it moves. */
  SetTweenMoveToTarget(
    src: SceneObjectRef | null,
    dst: SceneActiveObject | null,
    skillm: unknown,
    ttime: number,
  ): void {
    if (!dst) return;
    this._SetTween(FlightType.TO_TARGET, src, { x: dst.x, y: -dst.y }, skillm, ttime);
    this.nTweendstgid = dst.nGid;
  }

  /** Flies to a place of the map for `ttime` milliseconds. */
  SetTweenMoveToDir(src: SceneObjectRef | null, toPos: Point, skillm: unknown, ttime: number): void {
    this._SetTween(FlightType.TO_POINT, src, toPos, skillm, ttime);
  }

  private _SetTween(type: number, src: SceneObjectRef | null, toPos: Point, skillm: unknown, ttime: number): void {
    this.SkillRotate(this.GetRotation(toPos));
    this.nTweenType = type;
    this.oTweenStartPos = this.GetPixPt();
    this.oTweenToPos = { x: toPos.x, y: toPos.y };
    this.oTweenskillm = skillm;
    this.nTweensrcgid = src?.nGid ?? 0;
    this.nTweenTime = Math.max(1, ttime);
    this.nTweenstartTime = TimerUtil.GetTimer();
    this._StartTimer();
  }

  /**
   * Returns the direction to a place of the map in degrees, clockwise: 0 is up, 90 is right. The result is from -90 to
   * below 270.
   */
  GetRotation({ x, y }: Point): number {
    const [dx, dy] = [x - this.x, y + this.y];
    if (!dx && !dy) return 0;
    const degrees = (Math.atan2(dy, dx) * 180) / Math.PI + 90;
    return degrees >= 270 ? degrees - 360 : degrees;
  }

  SkillRotate(angle: number): void {
    if (this.bNeedRotate) this.rotation = angle;
  }

  SetScale(scale: number): void {
    this.scale = scale * MGameDefine.ANIMATION_SCALE;
  }

  override OnRecycle(): void {
    super.OnRecycle();
    this._ClearTween();
  }
}

SkillEffect.pool.SetSize(200);
