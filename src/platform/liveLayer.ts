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
import {
  BatchAdaptor,
  batchNumber,
  batchSlot,
  combinedColor,
  drawUnlisted,
  pipes,
  prepareShapes,
} from './pixiInternals';
import { triangleIndicesFor } from './quadList';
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
    const { relativeGroupTransform, [combinedColor]: color } = this;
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
  private readonly liveView: LiveView;

  constructor() {
    const view = new LiveView();
    super(view);
    this.liveView = view;
  }

  protected override attach(child: Node, at: number, from: number): void {
    const { figures, store } = this.liveView;
    const figure = from < 0 ? new Figure(child.view, store) : figures.splice(from, 1)[0];
    figures.splice(at, 0, figure);
  }

  protected override detach(_child: Node, at: number): void {
    this.liveView.figures.splice(at, 1)[0].release();
  }
}

/** One draw call: pictures with the same program and blend mode, and with no more textures than fit. */
class DrawCall {
  readonly topology = 'triangle-list';
  readonly textures = { textures: [] as TextureSource[], count: 0 };
  programName = '';
  blendMode = '';
  start = 0;
  size = 0;
  /** A view that draws itself, before the pictures. */
  selfDrawn: ViewContainer | null = null;
}

const indicesPerQuad = 6;

export class LivePipe extends SelfDrawnPipe<LiveView> {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'live' } as const;
  private readonly adaptor = new BatchAdaptor();
  private readonly shaders = new Map<string, Shader>();
  private readonly drawCalls: DrawCall[] = [];
  private drawCallCount = 0;
  private drawCall!: DrawCall;
  private batcher!: GameBatcher;
  private quadCount = 0;
  /** Marks the textures of the draw call; below 0, since the renderer's own batches count upward. */
  private drawCallNumber = -2;

  execute(layer: LiveView): void {
    const pipe = this.renderer[pipes].batch as BatcherPipe;
    if (!this.batcher) {
      // Figures are small and each has other textures, so here many textures in a batch are worth it.
      this.batcher = new GameBatcher(this.renderer.limits.maxBatchableTextures);
      this.adaptor.init(pipe);
    }
    this.drawCallCount = this.quadCount = 0;
    this.beginDrawCall('', '');
    const isStoreCleared = layer.store.clearIfSparse();
    const isRebuild = layer.checkChange() || isStoreCleared;
    for (let i = 0; i < layer.figures.length; i++) {
      const figure = layer.figures[i];
      if (isStoreCleared) figure.roomInQuads = 0;
      figure.refresh(layer, isRebuild, this.batcher);
      if (figure.pieceCount) this.addFigure(figure, layer);
    }
    if (!this.quadCount && this.drawCallCount === 1) return;
    uploadGlyphs();
    this.upload();
    for (let i = 0; i < this.drawCallCount; i++) this.draw(pipe, this.drawCalls[i]);
  }

  private addFigure(figure: Figure, { store, relativeGroupTransform: { a, b, c, d } }: LiveView): void {
    const { position } = figure;
    const x = a * position.x + c * position.y;
    const y = b * position.x + d * position.y;
    this.batcher.ensureAttributeBuffer((this.quadCount + figure.quadCount) * floatsPerQuad);
    if (figure.hasSinglePiece) {
      this.copyQuads(store, figure.firstQuad, figure.quadCount, this.slotOf(figure) << 16, x, y);
      return;
    }
    for (let i = 0; i < figure.pieceCount; i++) {
      const piece = figure.pieces[i];
      if (piece.selfDrawn) this.addSelfDrawn(piece, x, y);
      else this.copyQuads(store, figure.firstQuad + piece.firstQuad, piece.quadCount, this.slotOf(piece) << 16, x, y);
    }
  }

  private copyQuads(store: QuadStore, first: number, quads: number, texture: number, x: number, y: number): void {
    const { floats: storedFloats, words: storedWords } = store;
    const { float32View: floats, uint32View: words } = this.batcher.attributeBuffer;
    let to = this.quadCount * floatsPerQuad;
    for (let i = first * floatsPerQuad, end = i + quads * floatsPerQuad; i < end; i += floatsPerVertex) {
      floats[to] = storedFloats[i] + x;
      floats[to + 1] = storedFloats[i + 1] + y;
      words[to + 2] = storedWords[i + 2];
      words[to + 3] = storedWords[i + 3];
      words[to + 4] = storedWords[i + 4];
      words[to + 5] = storedWords[i + 5] | texture;
      to += floatsPerVertex;
    }
    this.quadCount += quads;
    this.drawCall.size += quads * indicesPerQuad;
  }

  /** The piece's texture slot in the current draw call. Begins another draw call if the piece doesn't fit. */
  private slotOf({ programName, blendMode, source }: Pick<Piece, 'programName' | 'blendMode' | 'source'>): number {
    const { drawCall } = this;
    const maxTextures = programName === 'default' ? this.batcher.maxTextures : 1;
    if (programName !== drawCall.programName || blendMode !== drawCall.blendMode)
      this.beginDrawCall(programName, blendMode);
    else if (source[batchNumber] === this.drawCallNumber) return source[batchSlot];
    else if (drawCall.textures.count === maxTextures) this.beginDrawCall(programName, blendMode);
    const { textures } = this.drawCall;
    source[batchNumber] = this.drawCallNumber;
    textures.textures[textures.count] = source;
    return (source[batchSlot] = maxTextures - ++textures.count);
  }

  private beginDrawCall(programName: string, blendMode: string): void {
    const drawCall = (this.drawCalls[this.drawCallCount++] ??= new DrawCall());
    drawCall.programName = programName;
    drawCall.blendMode = blendMode;
    drawCall.start = this.quadCount * indicesPerQuad;
    drawCall.size = drawCall.textures.count = 0;
    drawCall.selfDrawn = null;
    this.drawCall = drawCall;
    this.drawCallNumber--;
  }

  private addSelfDrawn({ selfDrawn, x: left, y: top }: Piece, x: number, y: number): void {
    this.beginDrawCall('', '');
    this.drawCall.selfDrawn = selfDrawn;
    if (selfDrawn instanceof Graphics) prepareShapes(this.renderer, selfDrawn);
    const { groupTransform } = selfDrawn!;
    groupTransform.tx = left + x;
    groupTransform.ty = top + y;
  }

  private upload(): void {
    const { geometry, attributeBuffer } = this.batcher;
    const triangles = triangleIndicesFor(this.quadCount);
    if (geometry.indexBuffer.data !== triangles)
      geometry.indexBuffer.setDataWithSize(triangles, triangles.length, true);
    geometry.buffers[0].setDataWithSize(attributeBuffer.float32View, this.quadCount * floatsPerQuad, true);
  }

  private draw(pipe: BatcherPipe, drawCall: DrawCall): void {
    if (drawCall.selfDrawn) drawUnlisted(this.renderer, drawCall.selfDrawn);
    if (!drawCall.size) return;
    this.adaptor.start(pipe, this.batcher.geometry, this.shaderOf(drawCall.programName));
    this.bindTextures(drawCall);
    this.adaptor.execute(pipe, drawCall as never);
  }

  /**
   * Binds the textures from the last slot down. PixiJS's own batches bind from the first slot up, so both mostly find
   * their textures still bound in the next frame.
   */
  private bindTextures({ programName, textures }: DrawCall): void {
    let slot = programName === 'default' ? this.batcher.maxTextures : 1;
    for (let i = 0; i < textures.count; i++) this.renderer.texture.bind(textures.textures[i], --slot);
    textures.count = 0;
  }

  private shaderOf(programName: string): Shader {
    if (programName === 'default') return this.batcher.shader;
    let shader = this.shaders.get(programName);
    if (!shader) this.shaders.set(programName, (shader = Batchers.getBatcher(programName as never, 1).shader));
    return shader;
  }

  destroy(): void {
    this.batcher?.destroy();
  }
}
