import type { Message } from '../../src/game/net/protocol.ts';
import type { Peer } from './peer.ts';

/** Who is on a line; the modules keep their state with him. */
export class Player {
  account = '';

  constructor(readonly peer: Peer) {}

  send(message: Message): void {
    this.peer.send(message);
  }
}
