import { MAnimationObject } from '#engine/animation/animationObject';
import type { MUIImage } from '#engine/ui/base/image';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { call, curves, delay, ease, fadeTo, forever, scaleTo, sequence, together } from '#platform/action';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { starsPerRank } from './disguiseSteps';

const effects = 'res/animation/effect/ui/yirong/';
const [litEffect, nextEffect, flashEffect] = [4, 3, 8].map((name) => `${effects}${name}`);
const lineUrls = { thread: 'other/yirong/image/thread.png', trace: 'other/yirong/image/trace.png' };
const directionDown = 4;
const directionRight = 1;
const effectZ = 5;

/**
 * Each star's distance from the centre, as a factor. The order shifts with the rank, so that each rank has a
 * constellation of its own.
 */
const starDistances = [1, 0.9, 1.05, 0.94, 1.08, 0.98, 0.88, 1.06, 0.92, 1.04];

function StarPosition(star: number, rank: number, { width, height }: Node): Point {
  const angle = Math.PI / 2 - ((star + 0.5) / starsPerRank) * 2 * Math.PI;
  const distance = starDistances[(star + rank * 3) % starsPerRank] / 1.08;
  return {
    x: (width / 2) * (1 + Math.cos(angle) * distance),
    y: (height / 2) * (1 + Math.sin(angle) * distance),
  };
}

/** The ten stars of a rank, in a ring around the figure. Lit ones are joined by lines. */
export class StarChart {
  private readonly _lines: { trace: UIPicture; thread: UIPicture }[] = [];
  private readonly _starLights: MAnimationObject[] = [];
  private _nextStarLight: MAnimationObject | null = null;
  /** The rank whose stars are arranged; -1 before the first. */
  private _rank = -1;

  constructor(
    private readonly _ground: Node,
    private readonly _dots: readonly MUIImage[],
  ) {
    for (const dot of _dots) dot.setAnchor(0.5, 0.5);
    for (let i = 0; i < starsPerRank; i++)
      this._lines.push({ trace: this._AddLine(lineUrls.trace, 8, 0), thread: this._AddLine(lineUrls.thread, 18, 1) });
  }

  private _AddLine(url: string, height: number, z: number): UIPicture {
    const line = new UIPicture();
    line.SetUrl(url);
    line.setAnchor(0, 0.5);
    line.setContentSize(1, height);
    this._ground.addChild(line, z);
    return line;
  }

  private _AddEffect(name: string, action = 'stand5', direction = directionDown): MAnimationObject {
    const effect = new MAnimationObject();
    effect.SetResUrlBase(name);
    effect.DoAction(action, direction);
    this._ground.addChild(effect, effectZ);
    return effect;
  }

  /** The position of a star, counted from 1. */
  PositionOf = (star: number): Point => StarPosition(star - 1, this._rank, this._ground);

  Show(rank: number, stars: number): void {
    if (rank !== this._rank) this._ArrangeStars(rank);
    for (let star = 1; star <= starsPerRank; star++) {
      const isLit = star <= stars;
      this._dots[star - 1].visible = !isLit && star !== stars + 1;
      if (isLit) this._starLights[star - 1] ??= this._AddEffect(litEffect);
      if (this._starLights[star - 1]) this._PlaceAtStar(this._starLights[star - 1], star, isLit);
      // The last line joins the tenth star with the first.
      this._lines[star - 1].thread.visible = star < stars || stars === starsPerRank;
    }
    this._nextStarLight ??= this._AddEffect(nextEffect);
    this._PlaceAtStar(this._nextStarLight, stars + 1, stars < starsPerRank);
  }

  private _PlaceAtStar(effect: Node, star: number, isShown: boolean): void {
    const { x, y } = this.PositionOf(star);
    effect.visible = isShown;
    effect.setPosition(x, y);
  }

  private _ArrangeStars(rank: number): void {
    this._rank = rank;
    for (let star = 1; star <= starsPerRank; star++) {
      const starPosition = this.PositionOf(star);
      const nextStarPosition = this.PositionOf((star % starsPerRank) + 1);
      this._dots[star - 1].setPosition(starPosition.x, starPosition.y);
      for (const line of Object.values(this._lines[star - 1])) {
        line.setPosition(starPosition.x, starPosition.y);
        line.setContentSize(
          Math.hypot(nextStarPosition.x - starPosition.x, nextStarPosition.y - starPosition.y),
          line.height,
        );
        line.rotation =
          (-Math.atan2(nextStarPosition.y - starPosition.y, nextStarPosition.x - starPosition.x) * 180) / Math.PI;
      }
    }
  }

  /** Lights a star: a light runs along the line from the star before, and the star flashes. */
  LightStar(star: number): void {
    const { thread } = this._lines[(star + starsPerRank - 2) % starsPerRank];
    if (star > 1) this._LightLine(thread);
    this._FlashStar(star);
  }

  private _LightLine(thread: Node, delaySeconds = 0): void {
    thread.stopAllActions();
    thread.scaleX = 0;
    thread.runAction(sequence(delay(delaySeconds), ease(scaleTo(0.3, 1), curves.sineInOut)));
  }

  private _FlashStar(star: number): void {
    const flash = this._AddEffect(flashEffect, 'stand', directionRight);
    this._PlaceAtStar(flash, star, true);
    flash.SetData({ CallbackAnimationPlayEnd: () => flash.Dispose() });
  }

  /** Shows that all ten stars are lit: the ring closes, and all stars flash. */
  CloseRing(): void {
    this._LightLine(this._lines[starsPerRank - 1].thread, 0.3);
    for (let star = 1; star <= starsPerRank; star++)
      this._ground.runAction(
        sequence(
          delay(0.6 + star * 0.06),
          call(() => this._FlashStar(star)),
        ),
      );
    for (const { thread } of this._lines)
      thread.runAction(sequence(delay(0.6), forever(sequence(fadeTo(0.9, 150), fadeTo(0.9, 255)))));
  }

  /** Stops all animations. */
  StopAnimations(): void {
    this._ground.stopAllActions();
    for (const { thread } of this._lines) {
      thread.stopAllActions();
      thread.scaleX = 1;
      thread.opacity = 255;
    }
  }
}

/** Shows large words, which shrink into place, stay a moment and fade. */
export const ShowLargeWords = (words: Node): void => {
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
