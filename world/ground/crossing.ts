import { randomInt } from 'node:crypto';
import {
  type ReqLoginFightServerClientToFightMessage,
  ResChangeServerGameToClientMessage,
} from '../../src/game/module/cross/crossMessages.ts';
import type { Peer } from './peer.ts';
import type { Player } from './player.ts';
import type { World } from './world.ts';

const home = 1;
const threeTogether = 2;
/** Milliseconds for which a key is good; a client counts to three first. */
const patience = 20_000;

interface Call {
  key: number;
  end(): void;
}

/**
 * The way to the battle server and back. Only a second line leads there: a player stays in the world's one record, so
 * what he wins is his whichever line breaks.
 */
export class Crossing {
  /** Where the battle server listens. */
  port = 0;
  private readonly calls = new Map<Player, Call>();

  constructor(private readonly world: World) {}

  isCalled(player: Player): boolean {
    return this.calls.has(player);
  }

  /** He gets a key that is good for one login, soon. */
  call(player: Player, zone: number, missed: () => void): void {
    this.forget(player);
    const key = randomInt(1, 2 ** 31);
    const end = this.world.after(player, patience, () => {
      this.calls.delete(player);
      missed();
    });
    this.calls.set(player, { key, end });
    player.send(
      new ResChangeServerGameToClientMessage({
        playerId: player.id,
        userId: player.id,
        oldserverKey: home,
        fightServerKey: key,
        serverIp: '127.0.0.1',
        serverPort: this.port,
        fighttype: threeTogether,
        expand: `${zone}`,
      }),
    );
  }

  /** Whose key it is; null if it opens nothing, or nothing any more. */
  admit(line: Peer, asked: ReqLoginFightServerClientToFightMessage): Player | null {
    for (const [player, { key }] of this.calls) {
      const { playerId, userId, oldserverKey, fightServerKey } = asked;
      const isHis = playerId.Equal(player.id) && userId.Equal(player.id) && oldserverKey === home;
      if (!isHis || fightServerKey !== key) continue;
      this.forget(player);
      player.abroad = line;
      return player;
    }
    return null;
  }

  /** His line there ends here; what was said on it still arrives. */
  hangUp(player: Player): void {
    const { abroad } = player;
    player.abroad = null;
    abroad?.close();
  }

  forget(player: Player): void {
    this.calls.get(player)?.end();
    this.calls.delete(player);
  }
}
