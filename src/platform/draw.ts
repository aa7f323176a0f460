import { Graphics, type InstructionSet, type Renderer, type RenderLayer } from 'pixi.js';
import { Node } from './node';
import { allowsChildren, collectWithChildren } from './pixiInternals';
import type { Point } from './point';

export interface Paint {
  /** 0xRRGGBB */
  fill?: number;
  opacity?: number;
  stroke?: number;
  lineWidth?: number;
}

class Shapes extends Graphics {
  override collectRenderablesSimple(set: InstructionSet, renderer: Renderer, layer: RenderLayer): void {
    collectWithChildren(this, set, renderer, layer);
  }
}

const flipY = (points: readonly Point[]) => points.map(({ x, y }) => ({ x, y: -y }));

/** Plain shapes, in the node's own coordinates: y upward from its lower left corner. */
export class Draw extends Node {
  private readonly shapes: Shapes;

  constructor() {
    const shapes = new Shapes();
    shapes[allowsChildren] = true;
    super(shapes);
    this.shapes = shapes;
  }

  private applyPaint({ fill, opacity = 255, stroke, lineWidth = 1 }: Paint): this {
    const alpha = opacity / 255;
    if (fill !== undefined) this.shapes.fill({ color: fill, alpha });
    if (stroke !== undefined) this.shapes.stroke({ color: stroke, width: lineWidth, alpha });
    return this;
  }

  rect(x: number, y: number, width: number, height: number, paint: Paint): this {
    this.shapes.rect(x, -y - height, width, height);
    return this.applyPaint(paint);
  }

  roundRect(x: number, y: number, width: number, height: number, radius: number, paint: Paint): this {
    this.shapes.roundRect(x, -y - height, width, height, radius);
    return this.applyPaint(paint);
  }

  circle(x: number, y: number, radius: number, paint: Paint): this {
    this.shapes.circle(x, -y, radius);
    return this.applyPaint(paint);
  }

  polygon(points: readonly Point[], paint: Paint): this {
    this.shapes.poly(flipY(points));
    return this.applyPaint(paint);
  }

  line(from: Point, to: Point, width: number, color: number, opacity = 255): this {
    this.shapes
      .moveTo(from.x, -from.y)
      .lineTo(to.x, -to.y)
      .stroke({ color, width, alpha: opacity / 255 });
    return this;
  }

  clear(): this {
    this.shapes.clear();
    return this;
  }

  protected override release(): void {
    this.shapes.context.unload();
  }
}
