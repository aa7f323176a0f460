import { Position } from '../../src/engine/net/position.ts';
import {
  ReqCreateCharacterMessage,
  ReqLoadFinishMessage,
  ReqLoginForAppMessage,
} from '../../src/game/module/login/loginMessages.ts';
import { ReqNewRunningMessage } from '../../src/game/module/map/mapMessages.ts';
import type { Message } from '../../src/game/net/protocol.ts';
import { cellOf, middle } from './maps.ts';
import type { ServerContext } from './module.ts';
import { Outbox, Peer, type Wire } from './peer.ts';
import { Player } from './player.ts';
import { beside, type Cell, Trail } from './trail.ts';

const noWire: Wire = { writable: false, write: () => {}, end: () => {}, destroy: () => {} };
/** The login channel of players without a client. Only this process has its tickets. */
export const insiders = 'insider';
export const accountOf = (name: string): string => `${name}|${insiders}`;

/** A player without a client, such as a resident. Its requests follow the same rules as a client's. */
export class Insider {
  readonly player: Player;

  constructor(
    protected readonly ground: ServerContext,
    name: string,
    job = 1,
    wire = noWire,
    hear?: (message: Message) => void,
  ) {
    this.player = new Player(new Peer(wire, 0, {}, new Outbox()));
    if (hear) this.player.send = hear;
    const token = ground.tickets.issueToken(accountOf(name));
    this.ask(new ReqLoginForAppMessage({ sdkUserId: name, agent: insiders, token }));
    if (!this.player.role) this.ask(new ReqCreateCharacterMessage({ name, job }));
    // Without a role, the name belonged to somebody else.
    if (this.player.role) this.arrive();
  }

  ask(message: Message): void {
    this.ground.answers.handleRequest(this.player, message);
  }

  /** Walks to a cell, or until `isThere` says so. False if there is no path. */
  protected walk(goal: Cell, now: number, isThere?: (cell: Cell) => boolean): boolean {
    const { player } = this;
    const at = player.at(now);
    let cell: Cell = [cellOf(at.x), cellOf(at.y)];
    const way = Trail.between(player.line!.grid, cell, goal, isThere);
    const positions = way.map((dir) => {
      cell = beside(cell, dir);
      return new Position(middle(cell[0]), middle(cell[1]));
    });
    if (positions.length) this.ask(new ReqNewRunningMessage({ position: new Position(at.x, at.y), positions }));
    return positions.length > 0;
  }

  /** Says that the map is loaded, as a client would. */
  arrive(): void {
    this.ask(new ReqLoadFinishMessage());
  }

  leave(): void {
    this.ground.world.leave(this.player);
  }
}
