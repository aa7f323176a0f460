import {
  ReqLoginFightServerClientToFightMessage,
  ReqQuitClientToFightMessage,
} from '../../src/game/module/cross/crossMessages.ts';
import { SeedCross, SeedMain } from '../../src/game/net/guard.ts';
import { login } from '../modules/login.ts';
import { map } from '../modules/map.ts';
import { movement } from '../modules/movement.ts';
import { Answers, MessageServer } from './messageServer.ts';
import type { Peer } from './peer.ts';
import { Player } from './player.ts';
import { Tickets } from './tickets.ts';
import { World } from './world.ts';

/** The server that a player is at home on. */
export class GameServer extends MessageServer<Player> {
  readonly world: World;
  readonly tickets: Tickets;

  constructor(folder: string | null) {
    const world = new World(folder);
    const tickets = new Tickets();
    const answers = new Answers<Player>();
    login(answers, world, tickets);
    map(answers, world);
    movement(answers, world);
    const opened = (peer: Peer) => new Player(peer);
    super({ seeding: SeedMain, answers, opened, closed: (player) => world.leave(player) });
    this.world = world;
    this.tickets = tickets;
  }

  override async close(): Promise<void> {
    this.world.close();
    await super.close();
  }
}

/** With a folder, accounts and roles are kept in it. */
export const gameServer = (folder: string | null = null): GameServer => new GameServer(folder);

/** A server that players of many home servers are handed over to. */
export function battleServer(): MessageServer<{ peer: Peer }> {
  const answers = new Answers<{ peer: Peer }>()
    .to(ReqLoginFightServerClientToFightMessage, () => {})
    .to(ReqQuitClientToFightMessage, ({ peer }) => peer.close());
  return new MessageServer({ seeding: SeedCross, answers, opened: (peer) => ({ peer }), closed: () => {} });
}
