import { MAnimationObject } from '#engine/animation/animationObject';
import { MCachePool } from '#engine/common/mCachePool';
import { TimerUtil } from '#engine/utils/timerUtil';
import { GetEffectUrl } from './effectUrl';

/** The longest that an effect of one pass may take, whatever becomes of its pictures. */
const longestPass = 3000;

/** A pooled effect. It comes without a place: whoever creates it puts it where it belongs. */
export class SkillEffect extends MAnimationObject {
  nId!: number | string;
  nType!: number;
  bStand5!: boolean;
  /** Milliseconds; 0 for one pass, below 0 until it is deleted. */
  nLifetime!: number;
  nEndTime!: number;
  private _timeId!: number;

  static readonly pool = new MCachePool<SkillEffect>();

  override Init(): void {
    super.Init();
    this.name = 'SkillEffect';
    this.nEndTime = -1;
    this._timeId = -1;
  }

  static Create(
    id: number | string,
    type: number,
    isStand5 = true,
    dir = 0,
    lifetime = isStand5 ? -1 : 0,
    _speed = 1,
  ): SkillEffect {
    const effect = SkillEffect.pool.Gain() ?? new SkillEffect();
    effect.nId = id;
    effect.nType = type;
    effect.bStand5 = isStand5;
    effect.nLifetime = lifetime;
    effect.nEndTime = lifetime < 0 ? -1 : TimerUtil.GetTimer() + (lifetime || longestPass);
    if (lifetime >= 0) effect._timeId = TimerUtil.TimeUpdate(effect.OnFrame, effect);
    effect.SetResUrlBase(GetEffectUrl(type, id));
    effect.DoAction(isStand5 ? 'stand5' : 'stand', Math.max(0, dir));
    return effect;
  }

  static Delete(effect: SkillEffect | null | undefined): void {
    if (effect && !effect.bCahce && !effect.bDispose) SkillEffect.pool.Recycle(effect);
  }

  OnFrame(): void {
    if (this.nEndTime > 0 && TimerUtil.GetTimer() > this.nEndTime) SkillEffect.Delete(this);
  }

  override CallbackAnimationPlayEnd(): void {
    super.CallbackAnimationPlayEnd();
    if (this.nLifetime === 0) SkillEffect.Delete(this);
  }

  private _StopTimer(): void {
    TimerUtil.ClearTimeUpdate(this._timeId);
    this._timeId = -1;
  }

  override OnRecycle(): void {
    super.OnRecycle();
    this._StopTimer();
    this.nEndTime = -1;
    this.rotation = 0;
    this.scale = 1;
    this.setPosition(0, 0);
    this.removeFromParent();
  }

  override Dispose(): void {
    this._StopTimer();
    super.Dispose();
  }

  /** It may end with the screen that it lies on. */
  protected override release(): void {
    super.release();
    this._StopTimer();
  }
}

SkillEffect.pool.SetSize(200);
