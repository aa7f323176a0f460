import { type Container, type Matrix, type TextureSource, ViewContainer } from 'pixi.js';
import { floatsPerQuad, type GameBatcher } from './batcher';
import { type Drawable, DrawnView, Quad } from './drawn';
import {
  ChangeRecorder,
  combinedBlendMode,
  hasReported,
  inheritFrom,
  type Layered,
  muteMoves,
  ownBlendMode,
  unmuteMoves,
} from './pixiInternals';
import type { Point } from './point';
import type { QuadList } from './quadList';
import type { QuadStore } from './quadStore';

/** Pictures on one texture, or a view that draws itself. */
export class Piece {
  drawable: Drawable | null = null;
  source!: TextureSource;
  programName = '';
  blendMode = '';
  /** Index of its first quad among the figure's. */
  firstQuad = 0;
  quadCount = 0;
  selfDrawn: ViewContainer | null = null;
  /** Position of `selfDrawn` relative to the figure. */
  x = 0;
  y = 0;
}

/**
 * One child of a live layer. Its vertices are computed relative to its position, so that they are only copied while it
 * moves. The figure takes the place of the view's render group, since PixiJS reports every change to that.
 */
export class Figure extends ChangeRecorder {
  // Fields that are read in every frame come first, for the processor's cache.
  /** All its pictures are one piece, as in most figures. Then `source`, `programName` and `blendMode` are set here, too. */
  hasSinglePiece = false;
  /** How many of its pieces are in use. */
  pieceCount = 0;
  /** Index of its first quad in the store. */
  firstQuad = 0;
  quadCount = 0;
  readonly position: Point;
  source!: TextureSource;
  programName = '';
  blendMode = '';
  readonly pieces: Piece[] = [];
  roomInQuads = 0;

  constructor(
    readonly view: Container,
    private readonly store: QuadStore,
  ) {
    super();
    this.addChild(view);
    this.position = view.position;
    muteMoves(view);
  }

  /** Frees the figure's vertices in the store, and lets PixiJS follow the view's changes again. */
  release(): void {
    this.store.freeBlock(this);
    this.removeChild(this.view);
    unmuteMoves(this.view);
  }

  /** Writes its vertices again, or only those of changed pictures. */
  refresh(layer: Container, isRebuild: boolean, batcher: GameBatcher): void {
    if (!this.isChanged && !this.hasUpdatedViews && !isRebuild) return;
    for (let i = 0; i < this.updatedViews.length && !this.isChanged; i++)
      this.updateView(this.updatedViews[i], batcher);
    if (this.isChanged || isRebuild) {
      this.pieceCount = this.quadCount = 0;
      this.visitView(this.view, layer, batcher);
      this.hasSinglePiece = this.pieceCount === 1 && this.quadCount > 0;
      if (this.hasSinglePiece)
        ({ source: this.source, programName: this.programName, blendMode: this.blendMode } = this.pieces[0]);
    }
    // Texts that were laid out just now have reported a change.
    this.isChanged = this.hasUpdatedViews = false;
    this.updatedViews.length = 0;
  }

  private updateView(view: Container, batcher: GameBatcher): void {
    const { prepare, isReshaped } = view as DrawnView;
    if (prepare || isReshaped) this.isChanged = true;
    view[hasReported] = false;
    for (let i = 0; i < this.pieceCount; i++) {
      const { drawable, source, firstQuad, quadCount } = this.pieces[i];
      if (drawable?.view !== view) continue;
      if (drawable.texture.source === source) this.writeVertices(drawable, firstQuad, quadCount, batcher);
      else this.isChanged = true;
    }
  }

  private visitView(view: Container, parent: Container, batcher: GameBatcher): void {
    if (!inheritFrom(parent, view)) return;
    if (view === this.view) this.subtractPosition(view.relativeGroupTransform, parent.relativeGroupTransform);
    this.collectView(view, batcher);
  }

  private subtractPosition(transform: Matrix, { a, b, c, d }: Matrix): void {
    const { x, y } = this.position;
    transform.tx -= a * x + c * y;
    transform.ty -= b * x + d * y;
  }

  private collectView(view: Container, batcher: GameBatcher): void {
    const children = view.children as Layered[];
    let i = 0;
    for (; i < children.length && children[i].isBeneath; i++) this.visitView(children[i], view, batcher);
    if (view instanceof ViewContainer) {
      if (view instanceof DrawnView) this.addPicture(view, batcher);
      else this.addSelfDrawn(view);
      view[hasReported] = false;
    }
    for (; i < children.length; i++) this.visitView(children[i], view, batcher);
  }

  private addPicture(view: DrawnView, batcher: GameBatcher): void {
    view.prepare?.();
    view.isReshaped = false;
    for (let i = 0; i < view.drawables.length; i++) {
      const drawable = view.drawables[i];
      const quads = drawable instanceof Quad ? 1 : (drawable as QuadList).count;
      if (!quads) continue;
      const piece = this.nextPiece();
      piece.drawable = drawable;
      piece.source = drawable.texture.source;
      piece.programName = view.programName;
      piece.blendMode = view[ownBlendMode];
      piece.quadCount = quads;
      this.quadCount += quads;
      drawable.transform = view.relativeGroupTransform;
      this.writeVertices(drawable, piece.firstQuad, quads, batcher);
    }
  }

  private nextPiece(): Piece {
    const piece = (this.pieces[this.pieceCount++] ??= new Piece());
    piece.firstQuad = this.quadCount;
    piece.selfDrawn = null;
    return piece;
  }

  private writeVertices(drawable: Drawable, first: number, quads: number, batcher: GameBatcher): void {
    if (this.quadCount > this.roomInQuads) this.store.enlargeBlock(this, this.quadCount);
    const { floats, words } = this.store;
    const offset = (this.firstQuad + first) * floatsPerQuad;
    if (drawable instanceof Quad) batcher.packQuadAttributes(drawable as never, floats, words, offset, 0);
    else batcher.packQuads(drawable as QuadList, quads, floats, words, offset, 0);
  }

  private addSelfDrawn(view: ViewContainer): void {
    view[combinedBlendMode] = view[ownBlendMode] === 'inherit' ? 'normal' : view[ownBlendMode];
    const piece = this.nextPiece();
    piece.drawable = null;
    piece.quadCount = 0;
    piece.selfDrawn = view;
    piece.x = view.relativeGroupTransform.tx;
    piece.y = view.relativeGroupTransform.ty;
  }
}
