import {
  ReqLoginFightServerClientToFightMessage,
  ReqQuitClientToFightMessage,
} from '../../src/game/module/cross/crossMessages.ts';
import { SeedCross, SeedMain } from '../../src/game/net/guard.ts';
import { login } from '../modules/login.ts';
import { Answers, MessageServer } from './messageServer.ts';
import { Player } from './player.ts';

/** The server that a player is at home on. */
export function gameServer(): MessageServer<Player> {
  const answers = new Answers<Player>();
  login(answers);
  return new MessageServer({ seeding: SeedMain, answers, opened: (peer) => new Player(peer), closed: () => {} });
}

/** A server that players of many home servers are handed over to. */
export function battleServer(): MessageServer<Player> {
  const answers = new Answers<Player>()
    .to(ReqLoginFightServerClientToFightMessage, (player, message) => {
      player.account = message.playerId.toString();
    })
    .to(ReqQuitClientToFightMessage, (player) => player.peer.close());
  return new MessageServer({ seeding: SeedCross, answers, opened: (peer) => new Player(peer), closed: () => {} });
}
