import {
  ReqLoginFightServerClientToFightMessage,
  ReqQuitClientToFightMessage,
} from '../../src/game/module/cross/crossMessages.ts';
import { SeedCross, SeedMain } from '../../src/game/net/guard.ts';
import { Answers, MessageServer } from './messageServer.ts';
import { type Ground, Requests } from './module.ts';
import { openModules } from './modules.ts';
import type { Peer } from './peer.ts';
import { Player } from './player.ts';
import { Tickets } from './tickets.ts';
import { World } from './world.ts';

/** The server that a player is at home on. */
export class GameServer extends MessageServer<Player> {
  readonly world: World;
  readonly tickets = new Tickets();
  /** What the features' rules stand on. */
  readonly ground: Ground;

  constructor(folder: string | null) {
    const world = new World(folder);
    const answers = new Answers<Player>();
    const opened = (peer: Peer) => new Player(peer);
    const closed = (player: Player) => world.leave(player);
    super({ seeding: SeedMain, answers, opened, closed, save: () => world.store.commit() });
    this.world = world;
    this.ground = { world, answers: new Requests(answers, world), tickets: this.tickets };
    openModules(this.ground);
    world.open();
  }

  override async close(): Promise<void> {
    this.world.close();
    await super.close();
    await this.world.store.close();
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
