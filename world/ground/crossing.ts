import { randomInt } from 'node:crypto';
import {
  type ReqLoginFightServerClientToFightMessage,
  ResChangeServerGameToClientMessage,
} from '../../src/game/module/cross/crossMessages.ts';
import type { Peer } from './peer.ts';
import type { Player } from './player.ts';
import type { World } from './world.ts';

const homeServer = 1;
const teamOfThree = 2;
/** A client counts down three seconds before it uses its key. */
const keyValidMs = 20_000;

interface Call {
  key: number;
  end(): void;
}

/**
 * Takes players to the battle server and back. They get a second connection there, but their data stay here, so nothing
 * that they win is lost when either connection breaks.
 */
export class Crossing {
  /** Where the battle server listens. */
  port = 0;
  private readonly calls = new Map<Player, Call>();

  constructor(private readonly world: World) {}

  isInvited(player: Player): boolean {
    return this.calls.has(player);
  }

  /** Sends the client to the battle server with a key for one login. If it doesn't come in time, `missed` is called. */
  invite(player: Player, zone: number, missed: () => void): void {
    this.cancelInvitation(player);
    const key = randomInt(1, 2 ** 31);
    const end = this.world.after(player, keyValidMs, () => {
      this.calls.delete(player);
      missed();
    });
    this.calls.set(player, { key, end });
    player.send(
      new ResChangeServerGameToClientMessage({
        playerId: player.id,
        userId: player.id,
        oldserverKey: homeServer,
        fightServerKey: key,
        serverIp: '127.0.0.1',
        serverPort: this.port,
        fighttype: teamOfThree,
        expand: `${zone}`,
      }),
    );
  }

  /** The player whom the key belongs to; null if it is wrong or used up. */
  admit(connection: Peer, request: ReqLoginFightServerClientToFightMessage): Player | null {
    for (const [player, { key }] of this.calls) {
      const { playerId, userId, oldserverKey, fightServerKey } = request;
      const isHis = playerId.Equal(player.id) && userId.Equal(player.id) && oldserverKey === homeServer;
      if (!isHis || fightServerKey !== key) continue;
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
    this.calls.get(player)?.end();
    this.calls.delete(player);
  }
}
