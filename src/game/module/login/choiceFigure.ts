import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { Sway } from '#engine/animation/sway';
import { LoadMgr } from '#engine/loader/loadMgr';
import { call, delay, fadeIn, sequence } from '#platform/action';
import { Node } from '#platform/node';

/** Folder of an animation of the screen on which a role is created. */
export const AnimationUrl = (part: number): string => `res/animation/effect/ui/create/${part}`;
export const firstCharacter = 5;

/** The entrance animation is drawn smaller than the standing one. */
const enterScale = 1 / 0.7;
/** If the entrance animation isn't loaded after so many seconds, the figure appears without it. */
const maxEnterWaitSeconds = 2;

const CreateAnimation = (url: string): MAnimationObject => {
  const part = new MAnimationObject();
  part.SetResUrlBase(url);
  return part;
};

/** A character on the screen on which a role is created: it enters with an animation, then stands there. */
export class ChoiceFigure extends Node {
  private readonly _standing: MAnimationObject;
  private _entering: MAnimationObject | null = null;

  private readonly _url: string;

  constructor(hero: number) {
    super();
    this._url = AnimationUrl(hero);
    this._standing = CreateAnimation(this._url);
    this._standing.visible = false;
    this.addChild(this._standing);
  }

  /** Loads the animations before the figure is chosen. */
  Prepare(): void {
    this._standing.DoAction('stand5', 0, EnumDefaultResType.NONE);
    LoadMgr.PreloadFiles(['json', 'png'].map((kind) => `${this._url}/enter/enter.${kind}`));
  }

  Enter(): void {
    this.Leave();
    const entering = CreateAnimation(this._url);
    this._entering = entering;
    entering.scale = enterScale;
    // The entrance animation is loaded before everything else.
    LoadMgr.PausePreload(true);
    entering.loadCallback = () => LoadMgr.PausePreload(false);
    entering.DoAction('enter', 0, EnumDefaultResType.NONE);
    this.Prepare();
    entering.SetData({ CallbackAnimationPlayEnd: () => this._ShowStanding() });
    this.addChild(entering, 1);
    const ShowWithoutEntrance = () => {
      if (this._entering !== entering || entering.frame) return;
      LoadMgr.PausePreload(false);
      this._ShowStanding();
      this._standing.opacity = 0;
      this._standing.runAction(fadeIn(0.4));
    };
    this.runAction(sequence(delay(maxEnterWaitSeconds), call(ShowWithoutEntrance)));
  }

  /**
   * Replaces the entrance animation by the standing one, as soon as that is loaded. The former is large and is
   * released.
   */
  private _ShowStanding(): void {
    if (this._entering?.frame && this._standing.isLoading) {
      this._standing.loadCallback = () => this._ShowStanding();
      return;
    }
    this._standing.loadCallback = null;
    this._standing.visible = true;
    Sway.Restart();
    this._entering?.Dispose();
    this._entering = null;
  }

  Leave(): void {
    this.stopAllActions();
    this._standing.stopAllActions();
    this._standing.loadCallback = null;
    this._standing.opacity = 255;
    this._standing.visible = false;
    if (!this._entering) return;
    LoadMgr.PausePreload(false);
    this._entering.Dispose();
    this._entering = null;
  }

  Dispose(): void {
    this.Leave();
    this._standing.Dispose();
    this.destroy();
  }
}
