import {
  type BatchableMeshElement,
  type Batcher,
  type Bounds,
  ExtensionType,
  type InstructionSet,
  type Matrix,
  type Renderer,
  Texture,
  type TextureSource,
  ViewContainer,
} from 'pixi.js';

/** Quads of one colour on one page of letters. */
export class GlyphRun {
  readonly batcherName = 'default';
  readonly packAsQuad = false;
  readonly topology = 'triangle-list';
  readonly indexOffset = 0;
  readonly attributeOffset = 0;
  roundPixels: 0 | 1 = 0;
  indices = indicesFor(0);
  indexSize = 0;
  attributeSize = 0;
  positions = new Float32Array(0);
  uvs = new Float32Array(0);
  texture: Texture;
  /** The run's own colour as the batch wants it, opaque: blue, green, red from the top. */
  tint = 0xffffff;
  _batcher = null as unknown as Batcher;
  _batch = null as unknown as BatchableMeshElement['_batch'];
  _indexStart = 0;
  _attributeStart = 0;
  _textureId = 0;

  constructor(
    readonly owner: GlyphView,
    source: TextureSource,
  ) {
    this.texture = new Texture({ source });
  }

  get transform(): Matrix {
    return this.owner.groupTransform;
  }

  get blendMode() {
    return this.owner.groupBlendMode;
  }

  get color(): number {
    return multiplied(this.tint, this.owner.groupColorAlpha);
  }

  room(quads: number): void {
    const floats = quads * 8;
    if (this.positions.length < floats) {
      this.positions = new Float32Array(Math.max(floats, this.positions.length * 2));
      this.uvs = new Float32Array(this.positions.length);
    }
    this.indices = indicesFor(quads);
    this.indexSize = quads * 6;
    this.attributeSize = quads * 4;
  }

  quad(at: number, x: number, y: number, w: number, h: number, u0: number, v0: number, u1: number, v1: number): void {
    const { positions, uvs } = this;
    const i = at * 8;
    positions[i] = positions[i + 6] = x;
    positions[i + 2] = positions[i + 4] = x + w;
    positions[i + 1] = positions[i + 3] = y;
    positions[i + 5] = positions[i + 7] = y + h;
    uvs[i] = uvs[i + 6] = u0;
    uvs[i + 2] = uvs[i + 4] = u1;
    uvs[i + 1] = uvs[i + 3] = v0;
    uvs[i + 5] = uvs[i + 7] = v1;
  }
}

let indices = new Uint32Array(0);

/** All runs share one list of corners; it grows with the longest text. */
function indicesFor(quads: number): Uint32Array {
  if (indices.length < quads * 6) {
    indices = new Uint32Array(Math.max(quads * 6, 384, indices.length * 2));
    for (let i = 0, corner = 0; i < indices.length; i += 6, corner += 4)
      indices.set([corner, corner + 1, corner + 2, corner, corner + 2, corner + 3], i);
  }
  return indices;
}

function multiplied(a: number, b: number): number {
  if (a === 0xffffff) return b;
  const red = ((a & 255) * (b & 255)) / 255;
  const green = (((a >> 8) & 255) * ((b >> 8) & 255)) / 255;
  const blue = (((a >> 16) & 255) * ((b >> 16) & 255)) / 255;
  return ((b & 0xff000000) | (blue << 16) | (green << 8) | red) >>> 0;
}

/** What a text draws: its runs, back to front. */
export class GlyphView extends ViewContainer {
  override readonly renderPipeId = 'glyphs';
  runs: GlyphRun[] = [];
  /** The number of runs or their sizes have changed, so the draw list must be made again. */
  isReshaped = true;
  /** Fills the runs when they are first needed: a text that is never seen costs nothing but its measure. */
  prepare: () => void = () => {};

  constructor() {
    super({ label: 'glyphs' });
    this.allowChildren = true;
  }

  override get batched(): boolean {
    return true;
  }

  protected updateBounds(): void {}

  addBounds(_bounds: Bounds): void {}

  changed(): void {
    this.onViewUpdate();
  }
}

/** Puts texts into the same batches as the pictures around them. */
export class GlyphPipe {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'glyphs' } as const;

  constructor(private readonly renderer: Renderer) {}

  addRenderable(view: GlyphView, set: InstructionSet): void {
    view.prepare();
    view.isReshaped = false;
    for (const run of view.runs)
      if (run.indexSize) this.renderer.renderPipes.batch.addToBatch(run as unknown as BatchableMeshElement, set);
  }

  updateRenderable(view: GlyphView): void {
    for (const run of view.runs) if (run.indexSize) run._batcher.updateElement(run as unknown as BatchableMeshElement);
  }

  /** True when the draw list no longer fits. */
  validateRenderable(view: GlyphView): boolean {
    view.prepare();
    return view.isReshaped;
  }

  destroy(): void {}
}
