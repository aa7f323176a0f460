import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { Sway } from '#engine/animation/sway';
import { LoadMgr } from '#engine/loader/loadMgr';
import { call, delay, fadeIn, forever, sequence } from '#platform/action';
import { Node } from '#platform/node';

/** Folder of an animation of the screen on which a role is created. */
export const AnimationUrl = (part: number): string => `res/animation/effect/ui/create/${part}`;
export const firstCharacterId = 5;

/** The entrance animation is drawn smaller than the standing one. */
const enterScale = 1 / 0.7;
/** If the entrance animation isn't loaded after so many seconds, the figure appears without it. */
const maxEnterWaitSeconds = 2;
/** Between two checks whether it is loaded, in seconds. */
const enterCheckSeconds = 0.1;

const CreateAnimation = (url: string): MAnimationObject => {
  const part = new MAnimationObject();
  part.SetResUrlBase(url);
  return part;
};

/** A character on the screen on which a role is created: it enters with an animation, then stands there. */
export class ChoiceFigure extends Node {
  private readonly _standingAnimation: MAnimationObject;
  private _entranceAnimation: MAnimationObject | null = null;

  private readonly _url: string;

  constructor(characterId: number) {
    super();
    this._url = AnimationUrl(characterId);
    this._standingAnimation = CreateAnimation(this._url);
    this._standingAnimation.visible = false;
    this.addChild(this._standingAnimation);
  }

  /** Loads the animations before the figure is chosen. */
  PreloadAnimations(): void {
    this._standingAnimation.DoAction('stand5', 0, EnumDefaultResType.NONE);
    LoadMgr.PreloadFiles(['json', 'png'].map((kind) => `${this._url}/enter/enter.${kind}`));
  }

  PlayEntrance(): void {
    this.HideFigure();
    const entrance = CreateAnimation(this._url);
    this._entranceAnimation = entrance;
    entrance.scale = enterScale;
    entrance.DoAction('enter', 0, EnumDefaultResType.NONE);
    // The entrance animation is loaded before everything else.
    if (entrance.isLoading) {
      LoadMgr.PausePreload(true);
      entrance.loadCallback = () => LoadMgr.PausePreload(false);
    }
    this.PreloadAnimations();
    entrance.SetData({ CallbackAnimationPlayEnd: () => this._ShowStanding() });
    this.addChild(entrance, 1);
    let checksLeft = Math.round(maxEnterWaitSeconds / enterCheckSeconds);
    // Without a file for the entrance, the figure appears as soon as that is known.
    const ShowWithoutEntrance = () => {
      if (entrance.isLoading && --checksLeft > 0) return;
      this.stopAllActions();
      if (this._entranceAnimation !== entrance || entrance.frame) return;
      LoadMgr.PausePreload(false);
      this._ShowStanding();
      this._standingAnimation.opacity = 0;
      this._standingAnimation.runAction(fadeIn(0.4));
    };
    this.runAction(forever(sequence(delay(enterCheckSeconds), call(ShowWithoutEntrance))));
  }

  /**
   * Replaces the entrance animation by the standing one, as soon as that is loaded. The former is large and is
   * released.
   */
  private _ShowStanding(): void {
    if (this._entranceAnimation?.frame && this._standingAnimation.isLoading) {
      this._standingAnimation.loadCallback = () => this._ShowStanding();
      return;
    }
    this._standingAnimation.loadCallback = null;
    this._standingAnimation.visible = true;
    Sway.Restart();
    this._entranceAnimation?.Dispose();
    this._entranceAnimation = null;
  }

  HideFigure(): void {
    this.stopAllActions();
    this._standingAnimation.stopAllActions();
    this._standingAnimation.loadCallback = null;
    this._standingAnimation.opacity = 255;
    this._standingAnimation.visible = false;
    if (!this._entranceAnimation) return;
    LoadMgr.PausePreload(false);
    this._entranceAnimation.Dispose();
    this._entranceAnimation = null;
  }

  Dispose(): void {
    this.HideFigure();
    this._standingAnimation.Dispose();
    this.destroy();
  }
}
