import {
  type Batcher,
  type BLEND_MODES,
  ExtensionType,
  type InstructionSet,
  type Matrix,
  type Renderer,
  type RenderLayer,
  ViewContainer,
  type WebGLRenderer,
} from 'pixi.js';
import {
  allowsChildren,
  collectWithChildren,
  combinedBlendMode,
  combinedColor,
  displayed,
  displayStatus,
  pipes,
  type Region,
} from './pixiInternals';
import type { Cut } from './spriteFrame';

/** Flags for how a picture is drawn, passed to the shader with each vertex. */
export const looks = { crisp: 1, gray: 2, add: 4 } as const;

/** What the batcher needs to know of something that it draws. PixiJS prescribes the names. */
export abstract class Drawable {
  readonly topology = 'triangle-list';
  texture!: Region;
  transform!: Matrix;
  _batcher!: Batcher;
  _batch = null;
  _indexStart = 0;
  _attributeStart = 0;
  _textureId = 0;
  abstract indexSize: number;

  constructor(readonly view: DrawnView) {}

  get batcherName(): string {
    return this.view.programName;
  }

  get blendMode(): BLEND_MODES {
    return this.view[combinedBlendMode];
  }

  get color(): number {
    return this.view[combinedColor];
  }

  /** The flags for the batcher. `crisp` would distort a picture that is scaled or rotated, so it is left out there. */
  get roundPixels(): number {
    const { lookFlags } = this.view;
    if (!(lookFlags & looks.crisp)) return lookFlags;
    const { a, b, c, d } = this.transform;
    return a === 1 && b === 0 && c === 0 && d === 1 ? lookFlags : lookFlags - looks.crisp;
  }
}

/** One picture. */
export class Quad extends Drawable {
  readonly packAsQuad = true;
  readonly attributeSize = 4;
  readonly indexSize = 6;
  bounds!: Cut['bounds'];
}

/** The renderer's side of a node that draws something itself. */
export class DrawnView extends ViewContainer {
  override readonly renderPipeId = 'drawn';
  /** Back to front. */
  readonly drawables: Drawable[] = [];
  lookFlags = 0;
  programName = 'default';
  /** The number of drawables or their sizes have changed, so the draw list no longer fits. */
  isReshaped = false;
  /** Computes the drawables just before drawing, so what is never seen costs nothing. */
  prepare: (() => void) | null = null;

  constructor() {
    super({});
    this[allowsChildren] = true;
  }

  override get batched(): boolean {
    return true;
  }

  protected updateBounds(): void {}

  reportUpdate(): void {
    this.onViewUpdate();
  }

  /** Sets the only drawable, or none. */
  setDrawable(drawable: Drawable | null): void {
    const { drawables } = this;
    if (drawables[0] === (drawable ?? undefined)) return;
    drawables.length = 0;
    if (drawable) drawables.push(drawable);
    this.reportReshape();
  }

  reportReshape(): void {
    this.isReshaped = true;
    this.onViewUpdate();
  }

  override collectRenderablesSimple(set: InstructionSet, renderer: Renderer, layer: RenderLayer): void {
    collectWithChildren(this, set, renderer, layer);
  }
}

/** Puts pictures, texts and all the rest into the same batches. */
export class DrawnPipe {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'drawn' } as const;

  constructor(private readonly renderer: Renderer) {}

  addRenderable(view: DrawnView, set: InstructionSet): void {
    view.prepare?.();
    view.isReshaped = false;
    const { batch } = this.renderer[pipes];
    for (let i = 0; i < view.drawables.length; i++) {
      const drawable = view.drawables[i];
      drawable.transform = view.groupTransform;
      // A batch of nothing would draw everything.
      if (drawable.indexSize) batch.addToBatch(drawable as never, set);
    }
  }

  updateRenderable(view: DrawnView): void {
    for (let i = 0; i < view.drawables.length; i++) {
      const drawable = view.drawables[i];
      if (drawable.indexSize) drawable._batcher.updateElement(drawable as never);
    }
  }

  /** Returns true if the draw list must be rebuilt. */
  validateRenderable(view: DrawnView): boolean {
    if (view[displayStatus] < displayed) return false;
    view.prepare?.();
    if (view.isReshaped) return true;
    for (let i = 0; i < view.drawables.length; i++) {
      const drawable = view.drawables[i];
      if (!drawable.indexSize) continue;
      if (!drawable._batcher.checkAndUpdateTexture(drawable as never, drawable.texture as never)) return true;
    }
    return false;
  }

  destroy(): void {}
}

/** The renderer's side of a node that draws itself, outside all batches. */
export abstract class SelfDrawnView extends ViewContainer {
  constructor() {
    super({});
  }

  override get batched(): boolean {
    return false;
  }

  protected updateBounds(): void {}
}

export abstract class SelfDrawnPipe<View extends SelfDrawnView> {
  constructor(protected readonly renderer: WebGLRenderer) {}

  addRenderable(view: View, set: InstructionSet): void {
    this.renderer[pipes].batch.break(set);
    set.add(view as never);
  }

  updateRenderable(): void {}

  validateRenderable(): boolean {
    return false;
  }

  abstract execute(view: View): void;
}
