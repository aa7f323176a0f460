import {
  type Container,
  type Matrix,
  multiplyColors,
  type RenderGroup,
  type TextureSource,
  ViewContainer,
} from 'pixi.js';
import { floatsPerQuad, type GameBatcher } from './batcher';
import { type Drawable, DrawnView, type Layered, Quad } from './drawn';
import { silence, transformOf, unsilence } from './place';
import type { Point } from './point';
import type { QuadList } from './quadList';
import type { QuadStore } from './quadStore';

/** Pictures on one texture, or something that draws itself. */
export class Piece {
  drawable: Drawable | null = null;
  source!: TextureSource;
  program = '';
  blendMode = '';
  /** Where its pictures begin among the figure's. */
  first = 0;
  quads = 0;
  other: ViewContainer | null = null;
  /** Where that lies, from the figure's own place. */
  x = 0;
  y = 0;
}

/**
 * One child of a live layer with all that it shows, finished around its own place: as long as it only moves, that is
 * copied. The renderer tells a view's group of every change; standing in for that group, the figure learns of them.
 */
export class Figure {
  // What is read in every frame stands first: hundreds of figures are more than a processor keeps at hand.
  private isChanged = true;
  private isTurned = false;
  /** All its pictures are one piece, as most figures' are, and its looks are here as well. */
  isSingle = false;
  /** How many of its pieces are in use. */
  count = 0;
  /** Where its pictures are in the store. */
  first = 0;
  quads = 0;
  /** In the layer. */
  readonly position: Point;
  source!: TextureSource;
  program = '';
  blendMode = '';
  readonly pieces: Piece[] = [];
  room = 0;
  /** Those that show another picture than before, while all else stays. */
  private readonly turned: Container[] = [];

  constructor(
    readonly view: Container,
    private readonly store: QuadStore,
  ) {
    this.addChild(view);
    this.position = view.position;
    silence(view);
  }

  /** The view is an ordinary one again. */
  release(): void {
    this.store.free(this);
    this.removeChild(this.view);
    unsilence(this.view);
  }

  // What the renderer tells a group.

  set structureDidChange(_: boolean) {
    this.isChanged = true;
  }

  onChildUpdate(): void {
    this.isChanged = true;
  }

  onChildViewUpdate(view: Container): void {
    this.isTurned = true;
    this.turned.push(view);
  }

  addChild(view: Container): void {
    this.isChanged = true;
    view.parentRenderGroup = this as unknown as RenderGroup;
    for (const child of view.children) this.addChild(child);
  }

  removeChild(view: Container): void {
    this.isChanged = true;
    view.parentRenderGroup = null as never;
    for (const child of view.children) this.removeChild(child);
  }

  removeChildren(views: readonly Container[]): void {
    for (const view of views) this.removeChild(view);
  }

  /** Makes its pictures anew, or those that have changed. */
  refresh(layer: Container, isAnew: boolean, batcher: GameBatcher): void {
    if (!this.isChanged && !this.isTurned && !isAnew) return;
    for (let i = 0; i < this.turned.length && !this.isChanged; i++) this.turn(this.turned[i], batcher);
    if (this.isChanged || isAnew) {
      this.count = this.quads = 0;
      this.visit(this.view, layer, batcher);
      this.isSingle = this.count === 1 && this.quads > 0;
      if (this.isSingle) ({ source: this.source, program: this.program, blendMode: this.blendMode } = this.pieces[0]);
    }
    // Texts that were laid out by this have said that they changed.
    this.isChanged = this.isTurned = false;
    this.turned.length = 0;
  }

  private turn(view: Container, batcher: GameBatcher): void {
    const { prepare, isReshaped } = view as DrawnView;
    if (prepare || isReshaped) this.isChanged = true;
    (view as DrawnView).didViewUpdate = false;
    for (let i = 0; i < this.count; i++) {
      const { drawable, source, first, quads } = this.pieces[i];
      if (drawable?.view !== view) continue;
      if (drawable.texture._source === source) this.write(drawable, first, quads, batcher);
      else this.isChanged = true;
    }
  }

  private visit(view: Container, parent: Container, batcher: GameBatcher): void {
    if (view.localDisplayStatus < 7) return;
    view.didChange = false;
    const whole = view.relativeGroupTransform.appendFrom(transformOf(view), parent.relativeGroupTransform);
    if (view === this.view) this.centre(whole, parent.relativeGroupTransform);
    view.groupAlpha = view.localAlpha * parent.groupAlpha;
    view.groupColor = multiplyColors(view.localColor, parent.groupColor);
    this.collect(view, batcher);
  }

  private centre(whole: Matrix, { a, b, c, d }: Matrix): void {
    const { x, y } = this.position;
    whole.tx -= a * x + c * y;
    whole.ty -= b * x + d * y;
  }

  private collect(view: Container, batcher: GameBatcher): void {
    const children = view.children as Layered[];
    let i = 0;
    for (; i < children.length && children[i].isBeneath; i++) this.visit(children[i], view, batcher);
    if (view instanceof ViewContainer) {
      view.groupColorAlpha = view.groupColor + ((view.groupAlpha * 255) << 24);
      if (view instanceof DrawnView) this.add(view, batcher);
      else this.addOther(view);
      view.didViewUpdate = false;
    }
    for (; i < children.length; i++) this.visit(children[i], view, batcher);
  }

  private add(view: DrawnView, batcher: GameBatcher): void {
    view.prepare?.();
    view.isReshaped = false;
    for (let i = 0; i < view.drawables.length; i++) {
      const drawable = view.drawables[i];
      const quads = drawable instanceof Quad ? 1 : (drawable as QuadList).count;
      if (!quads) continue;
      const piece = this.nextPiece();
      piece.drawable = drawable;
      piece.source = drawable.texture._source;
      piece.program = view.program;
      piece.blendMode = view.localBlendMode;
      piece.quads = quads;
      this.quads += quads;
      drawable.transform = view.relativeGroupTransform;
      this.write(drawable, piece.first, quads, batcher);
    }
  }

  private nextPiece(): Piece {
    const piece = (this.pieces[this.count++] ??= new Piece());
    piece.first = this.quads;
    piece.other = null;
    return piece;
  }

  private write(drawable: Drawable, first: number, quads: number, batcher: GameBatcher): void {
    if (this.quads > this.room) this.store.widen(this, this.quads);
    const { floats, words } = this.store;
    const at = (this.first + first) * floatsPerQuad;
    if (drawable instanceof Quad) batcher.packQuadAttributes(drawable as never, floats, words, at, 0);
    else batcher.packQuads(drawable as QuadList, quads, floats, words, at, 0);
  }

  private addOther(view: ViewContainer): void {
    view.groupBlendMode = view.localBlendMode === 'inherit' ? 'normal' : view.localBlendMode;
    const piece = this.nextPiece();
    piece.drawable = null;
    piece.quads = 0;
    piece.other = view;
    piece.x = view.relativeGroupTransform.tx;
    piece.y = view.relativeGroupTransform.ty;
  }
}
