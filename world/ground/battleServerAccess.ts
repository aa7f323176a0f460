import { randomInt } from 'node:crypto';
import {
  type ReqLoginFightServerClientToFightMessage,
  ResChangeServerGameToClientMessage,
} from '../../src/game/module/cross/crossMessages.ts';
import type { Peer } from './peer.ts';
import type { Player } from './player.ts';
import type { World } from './world.ts';

const homeServerKey = 1;
const teamFightType = 2;
/** A client counts down three seconds before it uses its key. */
const keyValidMs = 20_000;

interface Invitation {
  key: number;
  cancel(): void;
}

/**
 * Takes players to the battle server and back. They get a second connection there, but their data stay here, so nothing
 * that they win is lost when either connection breaks.
 */
export class BattleServerAccess {
  /** Where the battle server listens. */
  port = 0;
  private readonly invitations = new Map<Player, Invitation>();

  constructor(private readonly world: World) {}

  isInvited(player: Player): boolean {
    return this.invitations.has(player);
  }

  /**
   * Sends the client to the battle server with a key for one login. If it doesn't come in time, `onTimeout` is called.
   */
  invite(player: Player, zoneId: number, onTimeout: () => void): void {
    this.cancelInvitation(player);
    const key = randomInt(1, 2 ** 31);
    const cancel = this.world.after(player, keyValidMs, () => {
      this.invitations.delete(player);
      onTimeout();
    });
    this.invitations.set(player, { key, cancel });
    player.send(
      new ResChangeServerGameToClientMessage({
        playerId: player.id,
        userId: player.id,
        oldserverKey: homeServerKey,
        fightServerKey: key,
        serverIp: '127.0.0.1',
        serverPort: this.port,
        fighttype: teamFightType,
        expand: `${zoneId}`,
      }),
    );
  }

  /** The player whom the key belongs to; null if it is wrong or used up. */
  acceptLogin(connection: Peer, request: ReqLoginFightServerClientToFightMessage): Player | null {
    for (const [player, { key }] of this.invitations) {
      const { playerId, userId, oldserverKey, fightServerKey } = request;
      const isSamePlayer = playerId.Equal(player.id) && userId.Equal(player.id) && oldserverKey === homeServerKey;
      if (!isSamePlayer || fightServerKey !== key) continue;
      this.cancelInvitation(player);
      player.battlePeer = connection;
      return player;
    }
    return null;
  }

  /** Closes the connection to the battle server; what was sent before still arrives. */
  disconnect(player: Player): void {
    const { battlePeer } = player;
    player.battlePeer = null;
    battlePeer?.close();
  }

  cancelInvitation(player: Player): void {
    this.invitations.get(player)?.cancel();
    this.invitations.delete(player);
  }
}
