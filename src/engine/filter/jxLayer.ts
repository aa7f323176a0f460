/*
 * Draws a node with its children into an off-screen target, sends the picture through a chain of
 * shaders and shows the result in a sprite beside the node. The switches create effects on demand
 * and keep a bit mask of the active ones; the mask decides whether the work for each frame is
 * subscribed. In a frame the effects advance first, then the layer is drawn, and then the passes
 * go round a ring of three targets. A resize merely drops the targets, and the next drawing makes
 * them anew.
 */
import { Draw } from '#platform/draw';
import { events, frameEvents } from '#platform/events';
import { Node } from '#platform/node';
import { Program } from '#platform/program';
import { RenderTarget, setDrawnOnStage } from '#platform/renderTarget';
import { Sprite } from '#platform/sprite';
import type { SpriteFrame } from '#platform/spriteFrame';
import { winSize } from '#platform/winSize';
import {
  EffectBloom,
  EffectGlowFilter,
  EffectGray,
  EffectNegative,
  EffectPointLight,
  EffectSpecia,
  EffectWave,
  type PostEffect,
} from './postEffects';

let opaqueProgram: Program | null = null;

/** Draws the result of all passes without transparency, so that nothing below the layer is seen. */
const GetOpaqueProgram = () =>
  (opaqueProgram ??= new Program('post-end', 'vec4 shade(vec2 at, vec4 c) { return vec4(texel(at).rgb, 1.); }'));

const CreateFullScreenSprite = (): Sprite => {
  const sprite = new Sprite();
  sprite.setAnchor(0, 0);
  sprite.isRenderGroup = true;
  return sprite;
};

/**
 * A layer with post-processing effects. While any is on, the layer is drawn into a target, each effect changes the
 * picture in a pass of its own, and the result is shown in the layer's place. Without effects it is an ordinary node.
 */
export class JxLayer extends Node {
  /**
   * Powers of two, so that one number holds any combination. The base bit stays set: with grey and
   * bloom on, the flag is 1 + 16 + 4 = 21, and a plain 1 means that no effect is on.
   */
  static readonly LAYER_BASE = 1;
  static readonly LAYER_WAVE = 2;
  static readonly LAYER_BLOOM = 4;
  static readonly LAYER_SPECIA = 8;
  static readonly LAYER_GRAY = 16;
  static readonly LAYER_POINTLIGHT = 32;
  static readonly LAYER_GLOWFILTER = 64;
  static readonly LAYER_NEGATIVE = 128;

  private _render_flag = JxLayer.LAYER_BASE;
  /** In the order of their passes. */
  private readonly _effects = new Map<number, PostEffect | null>([
    [JxLayer.LAYER_SPECIA, null],
    [JxLayer.LAYER_GRAY, null],
    [JxLayer.LAYER_NEGATIVE, null],
    [JxLayer.LAYER_GLOWFILTER, null],
    [JxLayer.LAYER_POINTLIGHT, null],
    [JxLayer.LAYER_WAVE, null],
    [JxLayer.LAYER_BLOOM, null],
  ]);
  /**
   * A copy, since `OnWinResize` writes to it and must not change the shared `winSize`.
   */
  private readonly _textureSize = { ...winSize };
  /** Two for the passes, and the layer's own picture, which is free after the first pass. */
  private _targets: RenderTarget[] = [];
  /** The black background of the layer's picture. */
  private _blackBackground: Draw | null = null;
  /**
   * Is drawn into targets only and has no parent. It is kept when the passes end, whereas the
   * result sprite is made anew for each start.
   */
  private _passSprite: Sprite | null = null;
  private _resultSprite: Sprite | null = null;
  /**
   * Set exactly while the passes are running; `_SwitchEffect` compares it with the flags to notice
   * a change.
   */
  private _unsubscribe: (() => void) | null = null;

  /**
   * The switches are arrow functions so that they keep their layer when they are passed on as
   * plain callbacks.
   */
  WaveFullMe = (active: boolean): void => this._SwitchEffect(JxLayer.LAYER_WAVE, active, EffectWave);
  BloomMe = (active: boolean): void => this._SwitchEffect(JxLayer.LAYER_BLOOM, active, EffectBloom);
  SpeciaMe = (active: boolean): void => this._SwitchEffect(JxLayer.LAYER_SPECIA, active, EffectSpecia);
  GrayMe = (active: boolean): void => this._SwitchEffect(JxLayer.LAYER_GRAY, active, EffectGray);
  PointLightMe = (active: boolean): void => this._SwitchEffect(JxLayer.LAYER_POINTLIGHT, active, EffectPointLight);
  GlowFilterMe = (active: boolean): void => this._SwitchEffect(JxLayer.LAYER_GLOWFILTER, active, EffectGlowFilter);
  NegativeMe = (active: boolean): void => this._SwitchEffect(JxLayer.LAYER_NEGATIVE, active, EffectNegative);

  /**
   * Null until bloom is first switched on. After that the effect stays, even while it is off.
   */
  get _oBloom(): EffectBloom | null {
    return this._effects.get(JxLayer.LAYER_BLOOM) as EffectBloom | null;
  }

  get _oPointLight(): EffectPointLight | null {
    return this._effects.get(JxLayer.LAYER_POINTLIGHT) as EffectPointLight | null;
  }

  private _SwitchEffect(flag: number, active: boolean, Effect: new () => PostEffect): void {
    if (active) {
      this._render_flag |= flag;
      // An effect that was switched off is still in the map and is used again.
      if (!this._effects.get(flag)) this._effects.set(flag, new Effect());
    } else this._render_flag &= ~flag;
    const effect = this._effects.get(flag);
    // `OnWinResize` reaches just the effects that exist at that time, so a new one learns the size
    // here.
    effect?.OnWinResize(this._textureSize.width, this._textureSize.height);
    effect?.Active(active);
    // Acts on the first effect switched on and the last one switched off. A second effect finds
    // both sides true and changes nothing.
    if (this.IsRenderTexture() !== (this._unsubscribe !== null)) this._StartOrEndPasses();
  }

  IsEffectOn(flag: number): boolean {
    return (this._render_flag & flag) !== 0;
  }

  IsRenderTexture(): boolean {
    return this._render_flag !== JxLayer.LAYER_BASE;
  }

  /**
   * Toggles, so it may be called only when the flags and the subscription disagree.
   */
  private _StartOrEndPasses(): void {
    if (this._unsubscribe) {
      this._EndPasses();
      return;
    }
    // After all nodes have moved, and before anything is drawn.
    this._unsubscribe = events.on(frameEvents.afterUpdate, () => this._DrawWithEffects(), this);
    this._blackBackground ??= new Draw();
    this._passSprite ??= CreateFullScreenSprite();
    this._resultSprite = CreateFullScreenSprite();
    this._resultSprite.shader = GetOpaqueProgram();
    setDrawnOnStage(this, false);
  }

  private _EndPasses(): void {
    this._unsubscribe?.();
    this._unsubscribe = null;
    setDrawnOnStage(this, true);
    this._resultSprite?.destroy();
    this._resultSprite = null;
    // The frame belongs to a target that is destroyed next.
    if (this._passSprite) this._passSprite.frame = null;
    this._DestroyTargets();
  }

  private _DestroyTargets(): void {
    // Bloom's second texture is the picture of one of these targets, so it is released before
    // them.
    if (this._targets.length) this._oBloom?.program.setSecondTexture(null);
    // `splice` also empties the list, which tells `_DrawLayerToTarget` to make new targets.
    for (const target of this._targets.splice(0)) target.destroy();
  }

  OnWinResize(w: number, h: number): void {
    this.setContentSize(w, h);
    this._textureSize.width = w;
    this._textureSize.height = h;
    for (const effect of this._effects.values()) effect?.OnWinResize(w, h);
    this._DestroyTargets();
  }

  /** Advances the active effects by one frame. */
  OnFrame(): void {
    // A bit is set only together with its effect, so the effect can't be null here.
    for (const [flag, effect] of this._effects) if (this._render_flag & flag) effect!.OnFrame();
  }

  private _DrawWithEffects(): void {
    const { parent, _resultSprite: resultSprite } = this;
    // Effects may be switched on before the layer has a parent. Until it has one, they don't
    // advance either.
    if (!parent || !resultSprite) return;
    // Comes before the check of `visible`: the effects of a hidden layer go on, though nothing is
    // drawn.
    this.OnFrame();
    // Directly under the layer, which draws nothing itself now.
    if (resultSprite.parent !== parent) parent.addChild(resultSprite, this.z - 0.5);
    resultSprite.visible = this.visible;
    if (this.visible) resultSprite.frame = this._RenderPostEffect(this._DrawLayerToTarget());
  }

  private _DrawLayerToTarget(): SpriteFrame {
    const { width, height } = this._textureSize;
    if (!this._targets.length) {
      for (let i = 0; i < 3; i++) this._targets.push(new RenderTarget(width, height));
      this._blackBackground!.clear().rect(0, 0, width, height, { fill: 0 });
    }
    // The last target, because the passes begin with the first. The third pass may overwrite it,
    // as it reads the second target by then.
    const scene = this._targets[2];
    scene.draw(this._blackBackground!);
    scene.draw(this, false);
    return scene.frame;
  }

  /** Runs the passes. Each reads the picture of the last one, and never the target that it draws into. */
  private _RenderPostEffect(scene: SpriteFrame): SpriteFrame {
    let picture = scene;
    // Counts passes and not effects, since bloom takes two.
    let i = 0;
    for (const [flag, effect] of this._effects) {
      if (!(this._render_flag & flag)) continue;
      // In its normal phase the negative effect has no pass, and the picture goes on unchanged.
      if (effect instanceof EffectNegative && !effect.bIsNegative) continue;
      effect!.SetUniforms();
      if (effect instanceof EffectBloom) {
        // The blending pass reads two pictures, which is why there are three targets. If the
        // picture is in target 0, the bright parts go to 1 and the blend to 2. `picture` must stay
        // the same in between, as both passes start from it.
        const bright = this._RunPass(effect.brightPartsProgram, picture, i++);
        effect.program.setSecondTexture(bright);
      }
      picture = this._RunPass(effect!.program, picture, i++);
    }
    return picture;
  }

  private _RunPass(program: Program, picture: SpriteFrame, i: number): SpriteFrame {
    // Pass i reads target (i - 1) % 3; for pass 0 that is target 2 with the layer's own picture.
    const target = this._targets[i % 3];
    this._passSprite!.shader = program;
    this._passSprite!.frame = picture;
    target.draw(this._passSprite!);
    return target.frame;
  }

  protected override release(): void {
    super.release();
    // The result sprite is a child of the layer's parent, so it wouldn't go with the layer. This
    // also ends the subscription and destroys the targets.
    if (this._unsubscribe) this._EndPasses();
    // Neither this sprite nor the background is in any tree, so they are destroyed here.
    this._passSprite?.destroy();
    this._blackBackground?.destroy();
  }
}
