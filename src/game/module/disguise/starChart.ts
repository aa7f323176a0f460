import { MAnimationObject } from '#engine/animation/animationObject';
import type { MUIImage } from '#engine/ui/base/image';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { call, curves, delay, ease, fadeTo, forever, scaleTo, sequence, together } from '#platform/action';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { starsOfRank } from './disguiseSteps';

const effects = 'res/animation/effect/ui/yirong/';
const [lit, next, burst] = [4, 3, 8].map((name) => `${effects}${name}`);
const pictures = { thread: 'other/yirong/image/thread.png', trace: 'other/yirong/image/trace.png' };
const [down, right] = [4, 1];
const overDots = 5;

/** How far each star stands from the middle; every rank turns the ring, and so has a figure of its own. */
const reaches = [1, 0.9, 1.05, 0.94, 1.08, 0.98, 0.88, 1.06, 0.92, 1.04];

function PlaceOf(star: number, rank: number, { width, height }: Node): Point {
  const angle = Math.PI / 2 - ((star + 0.5) / starsOfRank) * 2 * Math.PI;
  const reach = reaches[(star + rank * 3) % starsOfRank] / 1.08;
  return {
    x: (width / 2) * (1 + Math.cos(angle) * reach),
    y: (height / 2) * (1 + Math.sin(angle) * reach),
  };
}

/** Ten stars around somebody, joined one by one until the ring is whole. */
export class StarChart {
  private readonly _lines: { trace: UIPicture; thread: UIPicture }[] = [];
  private readonly _lights: MAnimationObject[] = [];
  private _next: MAnimationObject | null = null;
  private _rank = 0;

  constructor(
    private readonly _ground: Node,
    private readonly _dots: readonly MUIImage[],
  ) {
    for (const dot of _dots) dot.setAnchor(0.5, 0.5);
    for (let i = 0; i < starsOfRank; i++)
      this._lines.push({ trace: this._Line(pictures.trace, 8, 0), thread: this._Line(pictures.thread, 18, 1) });
  }

  private _Line(url: string, height: number, z: number): UIPicture {
    const line = new UIPicture();
    line.SetUrl(url);
    line.setAnchor(0, 0.5);
    line.setContentSize(1, height);
    this._ground.addChild(line, z);
    return line;
  }

  private _Effect(name: string, action = 'stand5', direction = down): MAnimationObject {
    const effect = new MAnimationObject();
    effect.SetResUrlBase(name);
    effect.DoAction(action, direction);
    this._ground.addChild(effect, overDots);
    return effect;
  }

  /** The place of a star, from 1. */
  At = (star: number): Point => PlaceOf(star - 1, this._rank, this._ground);

  Show(rank: number, stars: number): void {
    if (rank !== this._rank) this._Arrange(rank);
    for (let star = 1; star <= starsOfRank; star++) {
      const isLit = star <= stars;
      this._dots[star - 1].visible = !isLit && star !== stars + 1;
      if (isLit) this._lights[star - 1] ??= this._Effect(lit);
      if (this._lights[star - 1]) this._Put(this._lights[star - 1], star, isLit);
      // The last line leads back to the first star.
      this._lines[star - 1].thread.visible = star < stars || stars === starsOfRank;
    }
    this._next ??= this._Effect(next);
    this._Put(this._next, stars + 1, stars < starsOfRank);
  }

  private _Put(effect: Node, star: number, isShown: boolean): void {
    const { x, y } = this.At(star);
    effect.visible = isShown;
    effect.setPosition(x, y);
  }

  private _Arrange(rank: number): void {
    this._rank = rank;
    for (let star = 1; star <= starsOfRank; star++) {
      const from = this.At(star);
      const to = this.At((star % starsOfRank) + 1);
      this._dots[star - 1].setPosition(from.x, from.y);
      for (const line of Object.values(this._lines[star - 1])) {
        line.setPosition(from.x, from.y);
        line.setContentSize(Math.hypot(to.x - from.x, to.y - from.y), line.height);
        line.rotation = (-Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;
      }
    }
  }

  /** Light runs from the star before to the one that has just been lit, and there it bursts. */
  Light(star: number): void {
    const { thread } = this._lines[(star + starsOfRank - 2) % starsOfRank];
    if (star > 1) this._Run(thread);
    this._Burst(star);
  }

  private _Run(thread: Node, late = 0): void {
    thread.stopAllActions();
    thread.scaleX = 0;
    thread.runAction(sequence(delay(late), ease(scaleTo(0.3, 1), curves.sineInOut)));
  }

  private _Burst(star: number): void {
    const flash = this._Effect(burst, 'stand', right);
    this._Put(flash, star, true);
    flash.SetData({ CallbackAnimationPlayEnd: () => flash.Dispose() });
  }

  /** The ring closes: light runs once around it, and every star answers. */
  Close(): void {
    this._Run(this._lines[starsOfRank - 1].thread, 0.3);
    for (let star = 1; star <= starsOfRank; star++)
      this._ground.runAction(
        sequence(
          delay(0.6 + star * 0.06),
          call(() => this._Burst(star)),
        ),
      );
    for (const { thread } of this._lines)
      thread.runAction(sequence(delay(0.6), forever(sequence(fadeTo(0.9, 150), fadeTo(0.9, 255)))));
  }

  /** What still moves of a moment that nobody sees any more. */
  Calm(): void {
    this._ground.stopAllActions();
    for (const { thread } of this._lines) {
      thread.stopAllActions();
      thread.scaleX = 1;
      thread.opacity = 255;
    }
  }
}

/** Great words come from the front, stay a moment, and rise. */
export const Proclaim = (words: Node): void => {
  words.stopAllActions();
  words.visible = true;
  words.opacity = 0;
  words.setScale(2.2);
  words.runAction(
    sequence(
      together(fadeTo(0.14, 255), ease(scaleTo(0.3, 1), curves.backOut)),
      delay(1.1),
      fadeTo(0.5, 0),
      call(() => {
        words.visible = false;
      }),
    ),
  );
};
