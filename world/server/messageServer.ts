import { randomInt } from 'node:crypto';
import { type AddressInfo, createServer, type Server } from 'node:net';
import { ResSessionCreateMessage } from '../../src/game/module/login/loginMessages.ts';
import type { Message, MessageClass } from '../../src/game/net/protocol.ts';
import { Peer, type Weather } from './peer.ts';

type Answer<P, M extends Message> = (peer: P, message: M) => void;
type Seeding = (id1: number, id2: number, rnd: number) => number;

/** What a server answers, a module at a time: `answers.to(ReqHeartMessage, (player, message) => ...)`. */
export class Answers<P> {
  readonly types = new Map<number, MessageClass>();
  private readonly answers = new Map<number, Answer<P, any>>();

  to<M extends Message>(type: MessageClass<M>, answer: Answer<P, M>): this {
    this.types.set(type.id, type as unknown as MessageClass);
    this.answers.set(type.id, answer);
    return this;
  }

  give(peer: P, message: Message): void {
    this.answers.get(message.getId())?.(peer, message);
  }
}

export interface ServerEvents<P> {
  seeding: Seeding;
  answers: Answers<P>;
  opened(peer: Peer): P;
  closed(client: P): void;
}

/** A server of the game's protocol on a TCP port of this machine. */
export class MessageServer<P> {
  readonly weather: Weather = {};
  private readonly server: Server;
  private readonly peers = new Set<Peer>();

  constructor(events: ServerEvents<P>) {
    this.server = createServer((socket) => {
      const seed = Object.assign(new ResSessionCreateMessage(), {
        id1: randomInt(1 << 30),
        rnd: randomInt(1 << 30),
        id2: randomInt(1 << 30),
      });
      const peer = new Peer(socket, events.seeding(seed.id1, seed.id2, seed.rnd), this.weather);
      this.peers.add(peer);
      const client = events.opened(peer);
      socket.on('data', (bytes) => {
        try {
          for (const message of peer.requests(bytes, events.answers.types)) events.answers.give(client, message);
        } catch (error) {
          console.error(`${peer.address}: ${(error as Error).message}`);
          peer.cut();
        }
      });
      socket.on('error', () => {});
      socket.on('close', () => {
        this.peers.delete(peer);
        events.closed(client);
      });
      peer.send(seed);
    });
  }

  async listen(port = 0): Promise<number> {
    await new Promise<void>((done, failed) => this.server.once('error', failed).listen(port, '127.0.0.1', done));
    return (this.server.address() as AddressInfo).port;
  }

  /** Cuts every line at once; the server goes on. */
  cutAll(): void {
    for (const peer of this.peers) peer.cut();
  }

  async close(): Promise<void> {
    this.cutAll();
    await new Promise((done) => this.server.close(done));
  }
}
