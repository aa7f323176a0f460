import { Position } from '../../src/engine/net/position.ts';
import {
  ReqCreateCharacterMessage,
  ReqLoadFinishMessage,
  ReqLoginForAppMessage,
} from '../../src/game/module/login/loginMessages.ts';
import { ReqNewRunningMessage } from '../../src/game/module/map/mapMessages.ts';
import type { Message } from '../../src/game/net/protocol.ts';
import { type Cell, FlowField, neighbourCell } from './flowField.ts';
import { cellCenter, cellOf } from './maps.ts';
import type { ServerContext } from './module.ts';
import { Outbox, Peer, type SocketLike } from './peer.ts';
import { Player } from './player.ts';

const noSocket: SocketLike = { writable: false, write: () => {}, end: () => {}, destroy: () => {} };
/** The login channel of players without a client. Only this process has its tickets. */
export const headlessChannel = 'insider';
export const headlessAccountName = (name: string): string => `${name}|${headlessChannel}`;

/** A player without a client, such as a resident. Its requests follow the same rules as a client's. */
export class HeadlessClient {
  readonly player: Player;

  constructor(
    protected readonly context: ServerContext,
    name: string,
    job = 1,
    socket = noSocket,
    onMessage?: (message: Message) => void,
  ) {
    this.player = new Player(new Peer(socket, 0, {}, new Outbox()));
    if (onMessage) this.player.send = onMessage;
    const token = context.tickets.issueToken(headlessAccountName(name));
    this.sendRequest(new ReqLoginForAppMessage({ sdkUserId: name, agent: headlessChannel, token }));
    if (!this.player.role) this.sendRequest(new ReqCreateCharacterMessage({ name, job }));
    // Creating the role has failed if the name belongs to another player.
    if (this.player.role) this.reportMapLoaded();
  }

  sendRequest(message: Message): void {
    this.context.answers.handleRequest(this.player, message);
  }

  /** Walks to a cell, or until `isNearEnough` says so. False if there is no path. */
  protected walkTo(goal: Cell, now: number, isNearEnough?: (cell: Cell) => boolean): boolean {
    const { player } = this;
    const at = player.positionAt(now);
    let cell: Cell = [cellOf(at.x), cellOf(at.y)];
    const directions = FlowField.pathBetween(player.line!.grid, cell, goal, isNearEnough);
    const positions = directions.map((dir) => {
      cell = neighbourCell(cell, dir);
      return new Position(cellCenter(cell[0]), cellCenter(cell[1]));
    });
    // A walk with `test` 1 leads through no exit: players without a client fly to other maps.
    if (positions.length)
      this.sendRequest(new ReqNewRunningMessage({ position: new Position(at.x, at.y), positions, test: 1 }));
    return positions.length > 0;
  }

  /** Says that the map is loaded, as a client would. */
  reportMapLoaded(): void {
    this.sendRequest(new ReqLoadFinishMessage());
  }

  logOut(): void {
    this.context.world.logOut(this.player);
  }
}
