import { BroadcastPlayerAttriChangeMessage } from '../../src/game/module/player/playerMessages.ts';
import { BasisAttriInfo } from '../../src/game/module/player/playerRecords.ts';
import type { Player } from './player.ts';

/** Numbers of the basic attributes in the client's messages. */
export const basicAttribute = { hp: 1, level: 2, rage: 3 } as const;

/** Tells the player, and everybody who sees the player, one basic attribute. */
export function broadcastBasicAttribute(player: Player, attributeId: number, value: number): void {
  player.broadcast(
    new BroadcastPlayerAttriChangeMessage({
      playerid: player.id,
      basisAttriInfo: new BasisAttriInfo({ type: attributeId, value }),
    }),
  );
}
