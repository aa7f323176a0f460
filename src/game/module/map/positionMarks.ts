import { Mgr } from '#game/main/mgr';
import { call, forever } from '#platform/action';
import { Draw } from '#platform/draw';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';

function MoveToPlayer(mark: Node): void {
  if (Mgr.mainPlayer) mark.setPosition(Mgr.mainPlayer.x, Mgr.mainPlayer.y);
}

/** For developers: a dot marks the player's position on the server, a square the position on the client. */
export class PositionMarks {
  private _serverDot: Draw | null = null;

  ShowServerPosition({ x, y }: Point): void {
    if (!this._serverDot) {
      this._serverDot = new Draw().circle(0, 0, 15, { fill: 0x00ff00, opacity: 150 });
      // Not a child of the player: the layer of players can't draw shapes.
      const square = new Draw().rect(-20, -20, 40, 40, { fill: 0xffff00, opacity: 50 });
      square.runAction(forever(call(MoveToPlayer)));
      for (const mark of [square, this._serverDot]) Mgr.sceneLayer.AddTop(mark);
    }
    this._serverDot.setPosition(x, -y);
  }
}
