import { Matrix } from 'pixi.js';
import { Node } from './node';
import { transformOf } from './pixiInternals';

/** A node whose children use the coordinates of `ancestor`, however the nodes between them move. */
export class Space extends Node {
  private readonly transform = new Matrix();
  /** The parent's position in those coordinates. */
  originX = 0;
  originY = 0;

  constructor(private readonly ancestor: Node) {
    super();
  }

  /** Called once a frame, after all nodes have moved. */
  follow(): void {
    const { transform, ancestor } = this;
    transform.identity();
    for (let node = this.parent; node && node !== ancestor; node = node.parent)
      transform.prepend(transformOf(node.view));
    this.originX = transform.tx;
    this.originY = 0 - transform.ty;
    // A node that is scaled to nothing shows nothing, wherever it is.
    if (transform.a * transform.d !== transform.b * transform.c) this.view.setFromMatrix(transform.invert());
  }
}
