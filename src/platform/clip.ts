import { Graphics } from 'pixi.js';
import { Node } from './node';
import type { Picture } from './picture';
import type { Point } from './point';
import { Program } from './program';

/** Shader for stencils: it leaves out the transparent parts of their pictures. */
let stencilProgram: Program | undefined;
const stencilShader = `vec4 shade(vec2 at, vec4 color) {
  if (texel(at).a < .5) discard;
  return vec4(1.);
}`;

/** Clips its children to its rectangle, or to a given shape. */
export class Clip extends Node {
  private readonly maskArea = new Graphics();
  private corners: readonly Point[] | null = null;
  private stencil: Picture | null = null;

  constructor() {
    super();
    this.view.addChild(this.maskArea);
    this.view.mask = this.maskArea;
  }

  /** Corners in the node's coordinates; null for its rectangle. */
  setShape(shape: readonly Point[] | null): void {
    this.corners = shape;
    this.redraw();
  }

  /** Clips the children to the opaque parts of a picture. The clip takes it over, and never shows it. */
  setStencil(picture: Picture): void {
    // PixiJS would draw a former mask like any other picture.
    this.view.mask = null;
    this.stencil?.view.removeFromParent();
    this.stencil?.destroy();
    this.stencil = picture;
    picture.shader = stencilProgram ??= new Program('solid', stencilShader);
    this.view.addChild(picture.view);
    this.view.mask = picture.view;
  }

  override setContentSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    super.setContentSize(width, height);
    this.redraw();
  }

  private redraw(): void {
    this.maskArea.clear();
    if (this.corners) this.maskArea.poly(this.corners.map(({ x, y }) => ({ x, y: -y })));
    else this.maskArea.rect(0, -this.height, this.width, this.height);
    this.maskArea.fill(0xffffff);
  }

  override showsChildrenAt(x: number, y: number): boolean {
    const { corners } = this;
    if (!corners) return this.containsWorldPoint(x, y);
    const point = this.toLocal(x, y);
    let isInside = false;
    for (let i = 0, j = corners.length - 1; i < corners.length; j = i++) {
      const [a, b] = [corners[i], corners[j]];
      const isBetween = a.y > point.y !== b.y > point.y;
      if (isBetween && point.x < ((b.x - a.x) * (point.y - a.y)) / (b.y - a.y) + a.x) isInside = !isInside;
    }
    return isInside;
  }

  protected override release(): void {
    this.view.mask = null;
    this.maskArea.context.unload();
    this.stencil?.destroy();
  }
}
