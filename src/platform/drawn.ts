import {
  type Batcher,
  type BLEND_MODES,
  type Container,
  ExtensionType,
  type InstructionSet,
  type Matrix,
  type Renderer,
  type RenderLayer,
  type TextureSource,
  ViewContainer,
  type WebGLRenderer,
} from 'pixi.js';

/** Flags for how a picture is drawn, passed to the shader with each vertex. */
export const looks = { crisp: 1, gray: 2, add: 4 } as const;

/** A part of a texture, with its corners from the upper left one clockwise. */
export interface Region {
  readonly _source: TextureSource;
  readonly uvs: { x0: number; y0: number; x1: number; y1: number; x2: number; y2: number; x3: number; y3: number };
}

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
    return this.view.program;
  }

  get blendMode(): BLEND_MODES {
    return this.view.groupBlendMode;
  }

  get color(): number {
    return this.view.groupColorAlpha;
  }

  /** The flags for the batcher. `crisp` would distort a picture that is scaled or rotated, so it is left out there. */
  get roundPixels(): number {
    const { look } = this.view;
    if (!(look & looks.crisp)) return look;
    const { a, b, c, d } = this.transform;
    return a === 1 && b === 0 && c === 0 && d === 1 ? look : look - looks.crisp;
  }
}

/** One picture. */
export class Quad extends Drawable {
  readonly packAsQuad = true;
  readonly attributeSize = 4;
  readonly indexSize = 6;
  bounds!: { minX: number; minY: number; maxX: number; maxY: number };
}

/** The renderer's side of a node that draws something itself. */
export class DrawnView extends ViewContainer {
  override readonly renderPipeId = 'drawn';
  /** Back to front. */
  readonly drawables: Drawable[] = [];
  look = 0;
  program = 'default';
  /** The number of drawables or their sizes have changed, so the draw list no longer fits. */
  isReshaped = false;
  /** Computes the drawables just before drawing, so what is never seen costs nothing. */
  prepare: (() => void) | null = null;

  constructor() {
    super({});
    this.allowChildren = true;
  }

  override get batched(): boolean {
    return true;
  }

  protected updateBounds(): void {}

  changed(): void {
    this.onViewUpdate();
  }

  /** Sets the only drawable, or none. */
  show(drawable: Drawable | null): void {
    const { drawables } = this;
    if (drawables[0] === (drawable ?? undefined)) return;
    drawables.length = 0;
    if (drawable) drawables.push(drawable);
    this.reshaped();
  }

  reshaped(): void {
    this.isReshaped = true;
    this.onViewUpdate();
  }

  override collectRenderablesSimple(set: InstructionSet, renderer: Renderer, layer: RenderLayer): void {
    collectAround(this, set, renderer, layer);
  }
}

/** Marks the view of a node that is drawn beneath its parent's own picture. */
export interface Layered extends Container {
  isBeneath?: boolean;
}

export function setBeneath(view: Layered, isBeneath: boolean): void {
  view.isBeneath = isBeneath;
  if (view.parentRenderGroup) view.parentRenderGroup.structureDidChange = true;
}

/** Children beneath, the picture itself, children above. */
export function collectAround(view: ViewContainer, set: InstructionSet, renderer: Renderer, layer: RenderLayer): void {
  const children = view.children as Layered[];
  let i = 0;
  for (; i < children.length && children[i].isBeneath; i++) children[i].collectRenderables(set, renderer, layer);
  const pipes = renderer.renderPipes as unknown as Record<string, Pick<DrawnPipe, 'addRenderable'>>;
  pipes[view.renderPipeId].addRenderable(view as DrawnView, set);
  view.didViewUpdate = false;
  for (; i < children.length; i++) children[i].collectRenderables(set, renderer, layer);
}

/** Puts pictures, texts and all the rest into the same batches. */
export class DrawnPipe {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'drawn' } as const;

  constructor(private readonly renderer: Renderer) {}

  addRenderable(view: DrawnView, set: InstructionSet): void {
    view.prepare?.();
    view.isReshaped = false;
    const { batch } = this.renderer.renderPipes;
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
    if (view.globalDisplayStatus < 7) return false;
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
    this.renderer.renderPipes.batch.break(set);
    set.add(view as never);
  }

  updateRenderable(): void {}

  validateRenderable(): boolean {
    return false;
  }

  abstract execute(view: View): void;
}
