import { Mgr } from '#game/main/mgr';
import { Draw } from '#platform/draw';
import type { Point } from '#platform/point';

/** For developers: where the server sees the player, a dot, beside where the client does, a square. */
export class PositionMarks {
  private _dot: Draw | null = null;
  private _square: Draw | null = null;

  Show({ x, y }: Point): void {
    // Both go with what they lie on.
    if (!this._dot || this._dot.destroyed) this._dot = new Draw().circle(0, 0, 15, { fill: 0x00ff00, opacity: 150 });
    if (!this._square || this._square.destroyed)
      this._square = new Draw().rect(-20, -20, 40, 40, { fill: 0xffff00, opacity: 50 });
    if (!this._dot.parent) Mgr.sceneLayer.AddTop(this._dot);
    if (!this._square.parent) Mgr.mainPlayer?.addChild(this._square, 1);
    this._dot.setPosition(x, -y);
  }
}
