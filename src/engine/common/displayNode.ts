import { Fq } from '#engine/tool/fq';
import { Node } from '#platform/node';
import type { Point } from '#platform/point';

/** Base of the game's own nodes, which are set up in `Init`, ended by `Dispose`, and can be pooled in between. */
export const WithDisplayLifecycle = <Base extends new (...values: any[]) => Node>(Base: Base, name: string) =>
  class extends Base {
    bDispose = false;

    constructor(...values: any[]) {
      super(...values);
      this.name = name;
      this.Init();
    }

    /**
     * Called by the constructor. Subclasses set their fields here, since field initializers run later and would undo
     * it.
     */
    Init(): void {}

    /** Subclasses dispose of their own parts first, and then call this. */
    Dispose(): void {
      this.bDispose = true;
      this.destroy();
    }

    /** Called when the object is taken out of a pool. */
    OnRevert(): void {}

    /** Called when the object is put into a pool. Clears its state and removes it from the scene. */
    OnRecycle(): void {}

    InvaildCheck(text: string): void {
      if (this.bDispose) Fq.Error(`InvaildCheck error ${this.name}:${text}`);
    }

    /** The position on the map, whose y grows downward. */
    GetPixPt(): Point {
      return { x: this.x, y: 0 - this.y };
    }

    SetPixPt(pt: Point): void {
      this.setPosition(pt.x, 0 - pt.y);
    }
  };

export class DisplayNode extends WithDisplayLifecycle(Node, 'DisplayNode') {}
