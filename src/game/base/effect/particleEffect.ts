import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { type Curve, call, forever, progress, rateIn, rateOut, rotateBy, sequence } from '#platform/action';
import type { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import type { SpriteFrame } from '#platform/spriteFrame';

const radiansPerDegree = Math.PI / 180;
const LinearCurve: Curve = (t) => t;

/** Stars, sparks and fog around the middle of a screen's control: copies of one picture that come, drift and fade. */
export class ParticleEffect {
  static readonly Normal = 1;
  static readonly EaseIn = 2;
  static readonly EaseOut = 3;

  radiusRandomShow = false;
  angleRound = 0;
  angleRandom = Math.PI;
  alphaTime1 = 0.1;
  alphaTime2 = 0.9;
  moveType = 0;
  moveChangeTime = 0.3;
  RotateTimes = 0;
  RotateAngle = 0;
  private particleList: Sprite[] = [];
  private timerUpdateId = 0;
  private _isTurning = false;

  private constructor(
    readonly container: Node,
    readonly particleUrl: string,
    readonly lifeCycle: number,
    readonly intervalTime: number,
    readonly radiusMin: number,
    readonly radiusMax: number,
  ) {}

  /** `life` in seconds, `interval` in milliseconds. */
  static Create(
    container: Node,
    url: string,
    life: number,
    interval: number,
    radiusMin: number,
    radiusMax: number,
  ): ParticleEffect {
    return new ParticleEffect(container, url, life, interval / 1000, radiusMin, radiusMax);
  }

  /** Degrees, counter-clockwise from the right. Particles start up to `randomAngle` to either side of it. */
  SetAngle(angle: number, randomAngle: number): void {
    this.angleRound = angle * radiansPerDegree;
    this.angleRandom = randomAngle * radiansPerDegree;
  }

  /** Turns all of it by `angle` degrees every `times` seconds. */
  SetRotate(times: number, angle: number): void {
    this.RotateTimes = times;
    this.RotateAngle = angle;
  }

  /** Lets particles move outward to `radiusMax`. */
  SetMove(type: number, timeRate = this.moveChangeTime): void {
    this.moveType = type;
    this.moveChangeTime = timeRate;
  }

  SetRadiusRandomShow(): void {
    this.radiusRandomShow = true;
  }

  /** Both as a part of a particle's life. */
  SetFade(fadeInShare: number, fadeOutShare: number): void {
    this.alphaTime1 = fadeInShare;
    this.alphaTime2 = fadeOutShare;
  }

  Play(): void {
    if (!this.timerUpdateId) this.timerUpdateId = TimerUtil.TimeUpdate(this._SpawnParticle, this, this.intervalTime);
  }

  private _SpawnParticle(): void {
    // The screen may have been destroyed without a call of `Dispose`.
    if (this.container.destroyed) {
      this.Dispose();
      return;
    }
    if (!this._isTurning && this.RotateTimes > 0 && this.RotateAngle) {
      this._isTurning = true;
      this.container.runAction(forever(rotateBy(this.RotateTimes, this.RotateAngle)));
    }
    const angle = this.angleRound + (Math.random() * 2 - 1) * this.angleRandom;
    const share = this.radiusRandomShow ? Math.random() : 0;
    const radius = this.radiusMin + share * (this.radiusMax - this.radiusMin);
    this._AnimateParticle(this.particleList.pop() ?? this._CreateParticle(), Math.cos(angle), Math.sin(angle), radius);
  }

  private _CreateParticle(): Sprite {
    const particle = new Sprite();
    this.container.addChild(particle);
    const Show = (frame: SpriteFrame | null) => void (particle.frame = frame);
    Mgr.uiMgr.GetAsynResByUrl(this.particleUrl, () => Show(Mgr.uiMgr.GetResByUrl(this.particleUrl)), particle);
    return particle;
  }

  private _AnimateParticle(particle: Sprite, right: number, up: number, radius: number): void {
    const { alphaTime1: fadeIn, alphaTime2: fadeOut, lifeCycle } = this;
    const totalShare = Math.max(1, fadeIn + fadeOut);
    const moveCurve = this._GetMoveCurve();
    const ShowAt = (t: number) => {
      const age = t * totalShare;
      particle.opacity = 255 * Math.max(0, Math.min(1, age / fadeIn, (totalShare - age) / fadeOut));
      const currentRadius = this.moveType ? radius + (this.radiusMax - radius) * moveCurve(Math.min(1, age)) : radius;
      particle.setPosition(right * currentRadius, up * currentRadius);
    };
    ShowAt(0);
    particle.visible = true;
    const ReturnToPool = () => {
      particle.visible = false;
      particle.setPosition(0, 0);
      this.particleList.push(particle);
    };
    particle.runAction(sequence(progress(lifeCycle * totalShare, ShowAt), call(ReturnToPool)));
  }

  private _GetMoveCurve(): Curve {
    const rate = this.lifeCycle * this.moveChangeTime;
    if (this.moveType === ParticleEffect.EaseIn) return rateIn(rate);
    return this.moveType === ParticleEffect.EaseOut ? rateOut(rate) : LinearCurve;
  }

  /** Removes everything in the container. `Play` may follow. */
  Dispose(): void {
    TimerUtil.ClearTimeUpdate(this.timerUpdateId);
    this.timerUpdateId = 0;
    this._isTurning = false;
    this.particleList = [];
    if (this.container.destroyed) return;
    this.container.stopAllActions();
    for (const child of [...this.container.children]) child.destroy();
  }
}
