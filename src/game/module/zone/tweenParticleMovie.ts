import type { MUIImage } from '#engine/ui/base/image';
import { Widget } from '#engine/ui/base/widget';
import { TimerUtil } from '#engine/utils/timerUtil';
import { call, delay, fadeOut, forever, moveTo, rotateBy, sequence } from '#platform/action';
import { Node } from '#platform/node';
import type { Point } from '#platform/point';

const noTimer = -1;

/** Copies a picture at intervals. Each copy moves, rotates and fades out. */
abstract class ParticleMovie extends Widget {
  isStart = false;
  tweenTimer = noTimer;
  /** The share of its lifetime after which a copy fades. `alphaTime2` is used unless it is 0. */
  alphaTime1 = 0.2;
  alphaTime2 = 0;
  ifRound = true;

  constructor(
    readonly particleSpr: MUIImage,
    readonly lifeNum: number,
    readonly intervalTime: number,
  ) {
    super();
  }

  play(): void {
    this.isStart = true;
    TimerUtil.ClearTimeUpdate(this.tweenTimer);
    this.tweenTimer = TimerUtil.TimeUpdate(this._Emit, this, this.intervalTime);
  }

  setAlpha(alphaTime1 = 0.2, alphaTime2 = 0): void {
    this.alphaTime1 = alphaTime1;
    this.alphaTime2 = alphaTime2;
  }

  setRound(ifRound = true): void {
    this.ifRound = ifRound;
  }

  removeThisAll(): void {
    this.isStart = false;
    TimerUtil.ClearTimeUpdate(this.tweenTimer);
    this.tweenTimer = noTimer;
    this.stopAllActions();
  }

  /** Places a new copy, and returns the point that it moves to; null if it stays. */
  protected abstract PlaceCopy(holder: Node): Point | null;

  private _Emit(): void {
    if (!this.isStart) return;
    const image = this.particleSpr.clone();
    const holder = new Node();
    image.visible = true;
    image.setPosition(-image.width / 2, -image.height / 2);
    holder.addChild(image);
    this.addChild(holder);
    const { lifeNum: life } = this;
    const end = this.PlaceCopy(holder);
    if (end) holder.runAction(moveTo(life, end.x, end.y));
    if (this.ifRound) holder.runAction(forever(rotateBy(life, 360)));
    const shown = life * (this.alphaTime2 || this.alphaTime1);
    image.runAction(
      sequence(
        delay(shown),
        fadeOut(life - shown),
        call(() => holder.destroy()),
      ),
    );
  }
}

/** Copies move outward from the middle, in a sector or a ring. */
export class TweenParticleMovie extends ParticleMovie {
  angleRound = 0;
  angleRandom = Math.PI;

  constructor(
    particle: MUIImage,
    life = 3,
    interval = 0.2,
    readonly radiusNum = 80,
    readonly radiusMin = 0,
    readonly radiusRandomShow = false,
    readonly ifMove = true,
  ) {
    super(particle, life, interval);
  }

  /** Sets the sector's direction in degrees counterclockwise; 90 is up. */
  setAngle(num: number, randomAngle = 0): void {
    this.angleRound = (num * Math.PI) / 180;
    this.angleRandom = (randomAngle * Math.PI) / 180;
  }

  protected override PlaceCopy(holder: Node): Point | null {
    const angle = this.angleRound + (2 * Math.random() - 1) * this.angleRandom;
    const share = this.radiusRandomShow ? Math.random() : 0;
    const start = this.radiusMin + share * (this.radiusNum - this.radiusMin);
    const PointAt = (radius: number): Point => ({ x: radius * Math.cos(angle), y: radius * Math.sin(angle) });
    const { x, y } = PointAt(start);
    holder.setPosition(x, y);
    return this.ifMove ? PointAt(this.radiusNum) : null;
  }
}

/** Copies have random sizes and places in a rectangle. */
export class TweenParticleRectMovie extends ParticleMovie {
  constructor(
    particle: MUIImage,
    life = 3,
    interval = 0.2,
    readonly widMax = 100,
    readonly heiMax = 100,
  ) {
    super(particle, life, interval);
  }

  protected override PlaceCopy(holder: Node): Point {
    const RandomPoint = (): Point => ({ x: Math.random() * this.widMax, y: Math.random() * this.heiMax });
    const { x, y } = RandomPoint();
    holder.setPosition(x, y);
    holder.setScale(Math.random(), Math.random());
    return RandomPoint();
  }
}
