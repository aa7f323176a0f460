import { MAnimationObject } from '#engine/animation/animationObject';
import { TimerUtil } from '#engine/utils/timerUtil';

/** An effect of one pass ends after this time at the latest, even if its pictures never load. */
const maxOnePassMs = 3000;

/** An effect that ends by itself: after one pass, or when its time is up. Its creator sets its position. */
export abstract class PooledEffect extends MAnimationObject {
  nId!: number | string;
  nType!: number;
  /** Plays the action "stand5", otherwise "stand": an effect's files have one of them. */
  bStand5!: boolean;
  nDir!: number;
  /** Milliseconds; 0 for one pass, below 0 until it is deleted. */
  nLifetime!: number;
  /** -1 for never. */
  nEndTime!: number;
  private _timeId!: number;

  override Init(): void {
    super.Init();
    this.nEndTime = -1;
    this._timeId = 0;
  }

  /** Gives it back to the pool of its kind. */
  protected abstract _ReturnToPool(): void;

  /** False if it is in the pool already, or was destroyed with its screen. */
  get isInUse(): boolean {
    return !this.bCahce && !this.bDispose && !this.destroyed;
  }

  protected _SetOptions(id: number | string, type: number, isStand5: boolean, dir: number, lifetime: number): void {
    this.nId = id;
    this.nType = type;
    this.bStand5 = isStand5;
    this.nDir = Math.max(0, dir);
    this.nLifetime = lifetime;
  }

  protected _StartAnimation(url: string | null): void {
    this.nEndTime = this.nLifetime < 0 ? -1 : TimerUtil.GetTimer() + (this.nLifetime || maxOnePassMs);
    if (this.nLifetime >= 0) this._StartTimer();
    this.SetResUrlBase(url);
    if (url) this.DoAction(this.bStand5 ? 'stand5' : 'stand', this.nDir);
  }

  /** Starts the timer, which only effects need that move or end by time. */
  protected _StartTimer(): void {
    this._timeId ||= TimerUtil.TimeUpdate(this.OnFrame, this);
  }

  OnFrame(): void {
    if (this.nEndTime > 0 && TimerUtil.GetTimer() > this.nEndTime) this._ReturnToPool();
  }

  override CallbackAnimationPlayEnd(): void {
    super.CallbackAnimationPlayEnd();
    if (this.nLifetime === 0) this._ReturnToPool();
  }

  private _StopTimer(): void {
    if (this._timeId) TimerUtil.ClearTimeUpdate(this._timeId);
    this._timeId = 0;
  }

  override OnRecycle(): void {
    super.OnRecycle();
    this._StopTimer();
    this.stopAllActions();
    this.removeFromParent();
    this.nEndTime = -1;
    this.rotation = 0;
    this.scale = 1;
    this.flipX = false;
    this.opacity = 255;
    this.visible = true;
    this.z = 0;
    this.setPosition(0, 0);
  }

  /** Also called when the effect is destroyed with its screen. */
  protected override release(): void {
    super.release();
    this._StopTimer();
  }
}
