import { Position } from '../../src/engine/net/position.ts';
import { ResPlayerRunEndMessage, ResSetPositionMessage } from '../../src/game/module/map/mapMessages.ts';
import { isOpenPoint, nearestOpenPoint, type Point } from './maps.ts';
import type { Player } from './player.ts';
import { Walk } from './walk.ts';

/** Shows the other players where a player has stopped. */
export const sendStop = (player: Player, { x, y }: Point) =>
  player.broadcastToOthers(new ResPlayerRunEndMessage({ personId: player.id, position: new Position(x, y) }));

/** Ends the player's walk, and puts the client back to where the player is. */
export function correctClient(player: Player, now: number): void {
  const line = player.line!;
  const { grid } = line;
  const at = player.positionAt(now);
  // A player who is stopped in a leap over a wall couldn't walk away from there.
  const position = player.isInAir(now) && !isOpenPoint(grid, at) ? nearestOpenPoint(grid, at) : at;
  // An exit on the way doesn't take a player who is stopped there.
  if (line.exitAt(position) !== line.exitAt(player.walk.route.at(-1)!)) player.ignoresExits = true;
  player.walk = Walk.standing(position, now);
  player.send(new ResSetPositionMessage({ personId: player.id, position: new Position(position.x, position.y) }));
  sendStop(player, position);
}
