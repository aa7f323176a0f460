import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { Sway } from '#engine/animation/sway';
import { LoadMgr } from '#engine/loader/loadMgr';
import { call, delay, fadeIn, sequence } from '#platform/action';
import { Node } from '#platform/node';

/** What moves where a role is made, the heroes among it: the first of them comes in at once. */
export const PartUrl = (part: number): string => `res/animation/effect/ui/create/${part}`;
export const firstHero = 5;

/** The way in is drawn smaller than the one who then stands there. */
const closer = 1 / 0.7;
/** Seconds after which he is simply there, when his way in doesn't come. */
const patience = 2;

const Part = (url: string): MAnimationObject => {
  const part = new MAnimationObject();
  part.SetResUrlBase(url);
  return part;
};

/** Somebody whom one may become: he comes in, then stands there with the wind in his hair. */
export class ChoiceFigure extends Node {
  private readonly _standing: MAnimationObject;
  private _entering: MAnimationObject | null = null;

  private readonly _url: string;

  constructor(hero: number) {
    super();
    this._url = PartUrl(hero);
    this._standing = Part(this._url);
    this._standing.visible = false;
    this.addChild(this._standing);
  }

  /** Has him there when he is chosen. */
  Prepare(): void {
    this._standing.DoAction('stand5', 0, EnumDefaultResType.NONE);
    LoadMgr.PreloadFiles(['json', 'png'].map((kind) => `${this._url}/enter/enter.${kind}`));
  }

  Enter(): void {
    this.Leave();
    const entering = Part(this._url);
    this._entering = entering;
    entering.scale = closer;
    // Everything else comes after him.
    LoadMgr.PausePreload(true);
    entering.loadCallback = () => LoadMgr.PausePreload(false);
    entering.DoAction('enter', 0, EnumDefaultResType.NONE);
    this.Prepare();
    entering.SetData({ CallbackAnimationPlayEnd: () => this._Stand() });
    this.addChild(entering, 1);
    const Give = () => {
      if (this._entering !== entering || entering.frame) return;
      LoadMgr.PausePreload(false);
      this._Stand();
      this._standing.opacity = 0;
      this._standing.runAction(fadeIn(0.4));
    };
    this.runAction(sequence(delay(patience), call(Give)));
  }

  /** The way in is large: nobody keeps it once he stands there. Until he can, he stays as he has come. */
  private _Stand(): void {
    if (this._entering?.frame && this._standing.isLoading) {
      this._standing.loadCallback = () => this._Stand();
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
