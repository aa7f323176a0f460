import { Mgr } from '#game/main/mgr';
import { call, forever } from '#platform/action';
import { Draw } from '#platform/draw';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';

function Follow(mark: Node): void {
  if (Mgr.mainPlayer) mark.setPosition(Mgr.mainPlayer.x, Mgr.mainPlayer.y);
}

/** For developers: where the server sees the player, a dot, beside where the client does, a square. */
export class PositionMarks {
  private _dot: Draw | null = null;

  Show({ x, y }: Point): void {
    if (!this._dot) {
      this._dot = new Draw().circle(0, 0, 15, { fill: 0x00ff00, opacity: 150 });
      // Not the player's child: the layer of figures draws no shapes.
      const square = new Draw().rect(-20, -20, 40, 40, { fill: 0xffff00, opacity: 50 });
      square.runAction(forever(call(Follow)));
      for (const mark of [square, this._dot]) Mgr.sceneLayer.AddTop(mark);
    }
    this._dot.setPosition(x, -y);
  }
}
