import { Graphics } from 'pixi.js';
import { Node } from './node';
import type { Point } from './point';

/** Shows of its children only what lies in its rectangle, or in a shape of its own. */
export class Clip extends Node {
  private readonly stencil = new Graphics();
  private shape: readonly Point[] | null = null;

  constructor() {
    super();
    this.ownViews = 1;
    this.view.addChild(this.stencil);
    this.view.mask = this.stencil;
  }

  /** Corners in the node's coordinates; null for its rectangle. */
  setShape(shape: readonly Point[] | null): void {
    this.shape = shape;
    this.redraw();
  }

  override setContentSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    super.setContentSize(width, height);
    this.redraw();
  }

  private redraw(): void {
    this.stencil.clear();
    if (this.shape) this.stencil.poly(this.shape.map(({ x, y }) => ({ x, y: -y })));
    else this.stencil.rect(0, -this.height, this.width, this.height);
    this.stencil.fill(0xffffff);
  }

  override letsThrough(x: number, y: number): boolean {
    return this.containsWorldPoint(x, y);
  }
}
