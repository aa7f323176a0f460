import { Fq } from '#engine/tool/fq';
import { Node } from '#platform/node';
import type { Point } from '#platform/point';

/** What the game's own nodes share: set up in `Init`, taken apart in `Dispose`, resting in a pool in between. */
export const Displayed = <Base extends new (...values: any[]) => Node>(Base: Base, name: string) =>
  class extends Base {
    bDispose = false;

    constructor(...values: any[]) {
      super(...values);
      this.name = name;
      this.Init();
    }

    /** Runs before a subclass's own constructor goes on, so its fields get their values here and nowhere else. */
    Init(): void {}

    /** A subclass lets go of its own parts first and calls this last. */
    Dispose(): void {
      this.bDispose = true;
      this.destroy();
    }

    /** Taken out of a pool. */
    OnRevert(): void {}

    /** Put into a pool: clears its state and leaves the scene. */
    OnRecycle(): void {}

    InvaildCheck(text: string): void {
      if (this.bDispose) Fq.Error(`InvaildCheck error ${this.name}:${text}`);
    }

    /** The place on the map, whose y grows downward. */
    GetPixPt(): Point {
      return { x: this.x, y: 0 - this.y };
    }

    SetPixPt(pt: Point): void {
      this.setPosition(pt.x, 0 - pt.y);
    }
  };

export class DisplayNode extends Displayed(Node, 'DisplayNode') {}
