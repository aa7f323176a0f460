import { Matrix } from 'pixi.js';
import { Node } from './node';
import { transformOf } from './place';

/** What lies below it lies in the space of a node further up, however those between them move. */
export class Space extends Node {
  private readonly way = new Matrix();
  /** Where the parent stands in that space. */
  originX = 0;
  originY = 0;

  constructor(private readonly above: Node) {
    super();
  }

  /** Once a frame, after everybody has moved. */
  follow(): void {
    const { way, above } = this;
    way.identity();
    for (let node = this.parent; node && node !== above; node = node.parent) way.prepend(transformOf(node.view));
    this.originX = way.tx;
    this.originY = 0 - way.ty;
    // A node that is scaled to nothing shows nothing, wherever it is.
    if (way.a * way.d !== way.b * way.c) this.view.setFromMatrix(way.invert());
  }
}
