import { DisplayObject } from '#engine/common/displayObject';
import { MDirection } from '#engine/common/mDirection';
import { MGameDefine } from '#engine/common/mGameDefine';
import { LoadMgr } from '#engine/loader/loadMgr';
import type { Rect } from '#platform/point';
import type { AnimationOwner, MAnimationDataDir } from './animationDataDir';
import { EnumDefaultResType } from './animationDefine';
import { MAnimationMgr } from './animationMgr';
import { FramePlay } from './framePlay';
import { Sway } from './sway';

/** Is called at the end of each pass of an animation. */
export interface PlayEndReceiver {
  CallbackAnimationPlayEnd(sender: MAnimationObject): void;
}

/** Keeps the time of an action, so that parts that turn, load late or are added play in step. */
export interface AnimationClock {
  /** Seconds since the action began. */
  GetActionElaspsed(): number;
}

export type ActionMap = Readonly<Record<string, string>>;

const scale = MGameDefine.ANIMATION_SCALE;

/** One model, playing one action in one direction. The left-facing directions are the right-facing ones in a mirror. */
export class MAnimationObject extends DisplayObject implements AnimationOwner {
  oAnimCombineRef!: PlayEndReceiver | null;
  actionChangeMap!: ActionMap | null;
  oAnimGroupRef!: AnimationClock | null;
  oAnimDefaultDataDir!: MAnimationDataDir | null;
  nCurDirection!: number;
  sCurActionName!: string | null;
  sResUrlBase!: string | null;
  /** Below 1 plays faster. */
  nPlaySpeedScale!: number;
  nAlpha!: number;
  _isGray!: boolean;
  oDataDir!: MAnimationDataDir | null;
  /** Set from an animation's beginning until another takes its place, also after its end. */
  oCCAnimte!: FramePlay | null;
  aPartSortLevelArr!: readonly number[] | null;
  bCahce!: boolean;
  _width!: number;
  _height!: number;
  _isForever!: boolean;
  _playEnd!: boolean;
  loadCallback!: ((sender: MAnimationObject) => void) | null;
  private _framePlay!: FramePlay;

  override Init(): void {
    super.Init();
    this.name = 'MAnimationObject';
    this.scale = scale;
    this.oAnimCombineRef = null;
    this.actionChangeMap = null;
    this.oAnimGroupRef = null;
    this.oAnimDefaultDataDir = null;
    this.nCurDirection = 0;
    this.sCurActionName = null;
    this.sResUrlBase = null;
    this.nPlaySpeedScale = 1;
    this.nAlpha = 1;
    this._isGray = false;
    this.oDataDir = null;
    this.oCCAnimte = null;
    this.aPartSortLevelArr = null;
    this.bCahce = false;
    this._width = 0;
    this._height = 0;
    this._isForever = false;
    this._playEnd = false;
    this.loadCallback = null;
    this._framePlay = new FramePlay(() => this.CallbackAnimationPlayEnd());
  }

  /** Pooled or destroyed. It must not load pictures, since nothing would release them. */
  private get _isUnused(): boolean {
    return this.bCahce || this.bDispose || this.destroyed;
  }

  SetData(receiver: PlayEndReceiver | null): void {
    this.oAnimCombineRef = receiver;
  }

  OnBound(group: AnimationClock | null): void {
    this.oAnimGroupRef = group;
  }

  /** The current animation goes on until the next action. */
  SetResUrlBase(url: string | null): void {
    this.sResUrlBase = url;
    this.sCurActionName = null;
    this.nCurDirection = 0;
    this._ReleaseData();
  }

  private _ReleaseData(): void {
    const data = this.oDataDir;
    this.oDataDir = null;
    data?.ReleaseData(this);
  }

  DoAction(
    actionKey: string | null,
    direction: number = this.nCurDirection,
    defaultType: number = EnumDefaultResType.NONE,
  ): void {
    if (this._isUnused) return;
    if (actionKey !== this.sCurActionName) {
      this.ClearCCAnimation();
      this.sCurActionName = actionKey;
      const url = this.sResUrlBase && actionKey ? `${this.sResUrlBase}/${actionKey}/${actionKey}` : null;
      const isSceneObject = defaultType === EnumDefaultResType.SCENE_OBJ;
      if (!url) this._ReleaseData();
      else if (this.oDataDir?.sUrl !== url) {
        this._ReleaseData();
        this.oDataDir = MAnimationMgr.GetActionData(url, this, isSceneObject);
      }
      this.oAnimDefaultDataDir = isSceneObject ? MAnimationMgr.GetDefaultDataDir(actionKey) : null;
    }
    this.SetDirection(direction < 0 ? this.nCurDirection : direction);
  }

  ForceDoAction(actionKey: string | null, direction?: number, defaultType?: number): void {
    if (this._isUnused) return;
    this.sCurActionName = null;
    this.DoAction(actionKey, direction, defaultType);
  }

  SetDirection(direction: number): void {
    if (this._isUnused || !MDirection.IsValid(direction) || !this.sCurActionName || !this.oDataDir) return;
    if (this.oCCAnimte && direction === this.nCurDirection) return;
    this.nCurDirection = direction;
    const isMirrored = direction > MDirection.DOWN;
    // Before the animation, since its callback may turn the sprite again within the call.
    this.flipX = isMirrored;
    this.CreateCCAnimation(this.oDataDir, isMirrored ? MDirection.NUM - direction : direction);
  }

  /** Whether the pictures of its action are still loading. */
  get isLoading(): boolean {
    const data = this.oDataDir;
    return !!data && !data.IsLoaded() && !data.isMissing;
  }

  /** Leaving the scene has stopped the animation. It goes on when the sprite is back. */
  override onEnter(): void {
    super.onEnter();
    if (this.oCCAnimte?.isStopped && (this._isForever || !this._playEnd)) this.runAction(this.oCCAnimte);
  }

  /** Stops the animation. Its last picture stays. */
  ClearCCAnimation(): void {
    if (!this.oCCAnimte) return;
    this.stopAction(this.oCCAnimte);
    this.oCCAnimte = null;
    this._width = 0;
    this._height = 0;
  }

  /** Returns false if there is nothing to play yet. */
  CreateCCAnimation(requestedData: MAnimationDataDir, storedDirection: number): boolean {
    if (this._isUnused) return false;
    this.ClearCCAnimation();
    const data = requestedData.IsLoaded() ? requestedData : (this.oAnimDefaultDataDir ?? requestedData);
    const animation = data.GetDirAnim(Math.min(storedDirection, data.aDirAnimList.length - 1));
    if (!animation?.frames.length) return false;
    this._isForever = data.bLoop;
    if (!data.bLoop) this._playEnd = false;
    this.blend = data.nBlend ? 'add' : 'normal';
    if (data.bSways) this.shader = Sway.GetProgram();
    else if (this.shader?.name === 'sway') this.shader = null;
    const play = this._framePlay;
    play.SetAnimation(animation, animation.delay * this.nPlaySpeedScale, data.bLoop);
    this.oCCAnimte = play;
    this.runAction(play);
    const elapsed = this.oAnimGroupRef?.GetActionElaspsed() ?? 0;
    // It may have ended already. If its callback has started another animation, that goes on.
    if (elapsed && play.advance(elapsed) >= 0) this.stopAction(play);
    return true;
  }

  CallbackAnimationPlayEnd(): void {
    if (this._isUnused) return;
    if (!this._isForever) this._playEnd = true;
    this.oAnimCombineRef?.CallbackAnimationPlayEnd(this);
  }

  CallbackResLoaded(data: MAnimationDataDir): void {
    if (this._isUnused || data !== this.oDataDir) return;
    this.ClearCCAnimation();
    this.SetDirection(this.nCurDirection);
    this.loadCallback?.(this);
  }

  /** Loads its pictures at once if they have waited for others. */
  LoadIntoView(): void {
    if (this.isLoading) LoadMgr.LoadIntoView(this.oDataDir!.sUrl);
  }

  SetPlaySpeedScale(v: number): void {
    this.nPlaySpeedScale = v;
  }

  /** Without effect: each action has its own speed. */
  SetPlaySpeed(_v: number): void {}

  SetAlpha(a: number): void {
    this.nAlpha = Math.min(1, Math.max(0, a));
    this.opacity = 255 * this.nAlpha;
  }

  SetGray(flag: boolean): void {
    if (flag === this._isGray) return;
    this._isGray = flag;
    this.gray = flag;
  }

  GetWidth(): number {
    this._width ||= Math.trunc((this.frame?.rect.width ?? 0) * scale);
    return this._width;
  }

  /** How far the picture rises above the point where the model stands. */
  GetHeight(): number {
    if (!this._height && this.frame) {
      const { offset, rect } = this.frame;
      this._height = Math.trunc((offset.y + rect.height * 0.5) * scale);
    }
    return this._height;
  }

  /** Relative to the point where the model stands, y downward. It reaches down to that point at least. */
  GetHitRect(): Rect {
    if (!this.frame) return { x: 0, y: 0, width: 0, height: 0 };
    const { offset, rect } = this.frame;
    const top = offset.y + rect.height * 0.5;
    const left = (this.flipX ? -offset.x : offset.x) - rect.width * 0.5;
    return { x: left, y: -top, width: rect.width, height: Math.max(rect.height, top) };
  }

  Clear(): void {
    this.SetGray(false);
    this.SetResUrlBase(null);
    this.ClearCCAnimation();
    this.frame = null;
    this.nPlaySpeedScale = 1;
  }

  override OnRecycle(): void {
    this.Clear();
    this.bCahce = true;
  }

  override OnRevert(): void {
    this.bCahce = false;
  }

  /** Also called if the sprite is destroyed with its scene, without `Dispose`. */
  protected override release(): void {
    this._ReleaseData();
    super.release();
  }

  override Dispose(): void {
    this.Clear();
    this.oAnimCombineRef = null;
    this.oAnimDefaultDataDir = null;
    this.oAnimGroupRef = null;
    this.loadCallback = null;
    super.Dispose();
  }
}
