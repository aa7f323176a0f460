import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { Sway } from '#engine/animation/sway';
import { call, delay, fadeIn, sequence } from '#platform/action';
import { Node } from '#platform/node';

/** The way in is drawn smaller than the one who then stands there. */
const closer = 1 / 0.7;
/** Seconds after which he is simply there, when his way in doesn't come. */
const patience = 2;

const Part = (url: string, action: string): MAnimationObject => {
  const part = new MAnimationObject();
  part.SetResUrlBase(url);
  part.DoAction(action, 0, EnumDefaultResType.NONE);
  return part;
};

/** Somebody whom one may become: he comes in, then stands there with the wind in his hair. */
export class ChoiceFigure extends Node {
  private readonly _standing: MAnimationObject;
  private _entering: MAnimationObject | null = null;

  constructor(private readonly _url: string) {
    super();
    this._standing = Part(_url, 'stand5');
    this._standing.visible = false;
    this.addChild(this._standing);
  }

  Enter(): void {
    this.Leave();
    const entering = Part(this._url, 'enter');
    this._entering = entering;
    entering.scale = closer;
    entering.SetData({ CallbackAnimationPlayEnd: () => this._Stand() });
    this.addChild(entering, 1);
    const Give = () => {
      if (entering.frame) return;
      this._Stand();
      this._standing.opacity = 0;
      this._standing.runAction(fadeIn(0.4));
    };
    this.runAction(sequence(delay(patience), call(Give)));
  }

  /** The way in is large: nobody keeps it once it is over. */
  private _Stand(): void {
    this._standing.visible = true;
    Sway.Begin();
    this._entering?.Dispose();
    this._entering = null;
  }

  Leave(): void {
    this.stopAllActions();
    this._standing.stopAllActions();
    this._standing.opacity = 255;
    this._standing.visible = false;
    this._entering?.Dispose();
    this._entering = null;
  }

  Dispose(): void {
    this.Leave();
    this._standing.Dispose();
    this.destroy();
  }
}
