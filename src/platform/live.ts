import {
  type BatcherPipe,
  BatcherPipe as Batchers,
  ExtensionType,
  Graphics,
  Matrix,
  type Shader,
  type TextureSource,
  type ViewContainer,
} from 'pixi.js';
import { floatsPerQuad, floatsPerVertex, GameBatcher } from './batcher';
import { SelfDrawnPipe, SelfDrawnView } from './drawn';
import { uploadGlyphs } from './glyphs';
import { Figure, type Piece } from './liveFigure';
import { Node } from './node';
import { BatchAdaptor, batchNumber, batchSlot, drawUnlisted, pipes, prepareShapes, wholeColor } from './pixiInternals';
import { trianglesFor } from './quadList';
import { QuadStore } from './quadStore';

export class LiveView extends SelfDrawnView {
  override readonly renderPipeId = 'live';
  /** Back to front. */
  readonly figures: Figure[] = [];
  readonly store = new QuadStore();
  private readonly lastTransform = new Matrix();
  private lastColor = 0;

  /** Returns true if the layer's transform or colour has changed since the last call: all figures are rebuilt then. */
  checkChange(): boolean {
    const { relativeGroupTransform, [wholeColor]: color } = this;
    if (color === this.lastColor && relativeGroupTransform.equals(this.lastTransform)) return false;
    this.lastTransform.copyFrom(relativeGroupTransform);
    this.lastColor = color;
    return true;
  }
}

/**
 * A layer for a crowd. Where all figures move and change their order, keeping a draw list costs more than it saves: so
 * all pictures are written into one buffer in every frame. Clips aren't supported, and each `Draw` node takes a draw
 * call of its own.
 */
export class LiveLayer extends Node {
  private readonly live: LiveView;

  constructor() {
    const view = new LiveView();
    super(view);
    this.live = view;
  }

  protected override attach(child: Node, at: number, from: number): void {
    const { figures, store } = this.live;
    const figure = from < 0 ? new Figure(child.view, store) : figures.splice(from, 1)[0];
    figures.splice(at, 0, figure);
  }

  protected override detach(_child: Node, at: number): void {
    this.live.figures.splice(at, 1)[0].release();
  }
}

/** One draw call: pictures with the same program and blend mode, and with no more textures than fit. */
class Run {
  readonly topology = 'triangle-list';
  readonly textures = { textures: [] as TextureSource[], count: 0 };
  program = '';
  blendMode = '';
  start = 0;
  size = 0;
  /** A view that draws itself, before the pictures. */
  other: ViewContainer | null = null;
}

const indicesPerQuad = 6;

export class LivePipe extends SelfDrawnPipe<LiveView> {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'live' } as const;
  private readonly adaptor = new BatchAdaptor();
  private readonly shaders = new Map<string, Shader>();
  private readonly runs: Run[] = [];
  private runCount = 0;
  private run!: Run;
  private batcher!: GameBatcher;
  private quads = 0;
  /** Marks the textures of the run; below 0, since the renderer's own batches count upward. */
  private tick = -2;

  execute(layer: LiveView): void {
    const pipe = this.renderer[pipes].batch as BatcherPipe;
    if (!this.batcher) {
      // Figures are small and each has other textures, so here many textures in a batch are worth it.
      this.batcher = new GameBatcher(this.renderer.limits.maxBatchableTextures);
      this.adaptor.init(pipe);
    }
    this.runCount = this.quads = 0;
    this.begin('', '');
    const isTidied = layer.store.tidy();
    const isRebuild = layer.checkChange() || isTidied;
    for (let i = 0; i < layer.figures.length; i++) {
      const figure = layer.figures[i];
      if (isTidied) figure.room = 0;
      figure.refresh(layer, isRebuild, this.batcher);
      if (figure.count) this.add(figure, layer);
    }
    if (!this.quads && this.runCount === 1) return;
    uploadGlyphs();
    this.upload();
    for (let i = 0; i < this.runCount; i++) this.draw(pipe, this.runs[i]);
  }

  private add(figure: Figure, { store, relativeGroupTransform: { a, b, c, d } }: LiveView): void {
    const { position } = figure;
    const x = a * position.x + c * position.y;
    const y = b * position.x + d * position.y;
    this.batcher.ensureAttributeBuffer((this.quads + figure.quads) * floatsPerQuad);
    if (figure.isSingle) {
      this.copy(store, figure.first, figure.quads, this.locate(figure) << 16, x, y);
      return;
    }
    for (let i = 0; i < figure.count; i++) {
      const piece = figure.pieces[i];
      if (piece.other) this.addOther(piece, x, y);
      else this.copy(store, figure.first + piece.first, piece.quads, this.locate(piece) << 16, x, y);
    }
  }

  private copy(store: QuadStore, first: number, quads: number, texture: number, x: number, y: number): void {
    const { floats: given, words: givenWords } = store;
    const { float32View: floats, uint32View: words } = this.batcher.attributeBuffer;
    let to = this.quads * floatsPerQuad;
    for (let i = first * floatsPerQuad, end = i + quads * floatsPerQuad; i < end; i += floatsPerVertex) {
      floats[to] = given[i] + x;
      floats[to + 1] = given[i + 1] + y;
      words[to + 2] = givenWords[i + 2];
      words[to + 3] = givenWords[i + 3];
      words[to + 4] = givenWords[i + 4];
      words[to + 5] = givenWords[i + 5] | texture;
      to += floatsPerVertex;
    }
    this.quads += quads;
    this.run.size += quads * indicesPerQuad;
  }

  /** The texture slot of the piece in the current run. Begins another run if the piece doesn't fit into this one. */
  private locate({ program, blendMode, source }: Pick<Piece, 'program' | 'blendMode' | 'source'>): number {
    const { run } = this;
    const maxTextures = program === 'default' ? this.batcher.maxTextures : 1;
    if (program !== run.program || blendMode !== run.blendMode) this.begin(program, blendMode);
    else if (source[batchNumber] === this.tick) return source[batchSlot];
    else if (run.textures.count === maxTextures) this.begin(program, blendMode);
    const { textures } = this.run;
    source[batchNumber] = this.tick;
    textures.textures[textures.count] = source;
    return (source[batchSlot] = maxTextures - ++textures.count);
  }

  private begin(program: string, blendMode: string): void {
    const run = (this.runs[this.runCount++] ??= new Run());
    run.program = program;
    run.blendMode = blendMode;
    run.start = this.quads * indicesPerQuad;
    run.size = run.textures.count = 0;
    run.other = null;
    this.run = run;
    this.tick--;
  }

  private addOther({ other, x: left, y: top }: Piece, x: number, y: number): void {
    this.begin('', '');
    this.run.other = other;
    if (other instanceof Graphics) prepareShapes(this.renderer, other);
    const { groupTransform } = other!;
    groupTransform.tx = left + x;
    groupTransform.ty = top + y;
  }

  private upload(): void {
    const { geometry, attributeBuffer } = this.batcher;
    const triangles = trianglesFor(this.quads);
    if (geometry.indexBuffer.data !== triangles)
      geometry.indexBuffer.setDataWithSize(triangles, triangles.length, true);
    geometry.buffers[0].setDataWithSize(attributeBuffer.float32View, this.quads * floatsPerQuad, true);
  }

  private draw(pipe: BatcherPipe, run: Run): void {
    if (run.other) drawUnlisted(this.renderer, run.other);
    if (!run.size) return;
    this.adaptor.start(pipe, this.batcher.geometry, this.shaderOf(run.program));
    this.bind(run);
    this.adaptor.execute(pipe, run as never);
  }

  /** Binds from the last slot down, all others from the first one up, so both find their textures still bound later. */
  private bind({ program, textures }: Run): void {
    let slot = program === 'default' ? this.batcher.maxTextures : 1;
    for (let i = 0; i < textures.count; i++) this.renderer.texture.bind(textures.textures[i], --slot);
    textures.count = 0;
  }

  private shaderOf(program: string): Shader {
    if (program === 'default') return this.batcher.shader;
    let shader = this.shaders.get(program);
    if (!shader) this.shaders.set(program, (shader = Batchers.getBatcher(program as never, 1).shader));
    return shader;
  }

  destroy(): void {
    this.batcher?.destroy();
  }
}
