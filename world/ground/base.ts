import { BroadcastPlayerAttriChangeMessage } from '../../src/game/module/player/playerMessages.ts';
import { BasisAttriInfo } from '../../src/game/module/player/playerRecords.ts';
import type { Player } from './player.ts';

/** By the client's numbers. */
export const base = { hp: 1, level: 2, rage: 3 } as const;

/** Everybody around sees it, he himself included. */
export function showBase(player: Player, type: number, value: number): void {
  player.show(
    new BroadcastPlayerAttriChangeMessage({
      playerid: player.id,
      basisAttriInfo: new BasisAttriInfo({ type, value }),
    }),
  );
}
