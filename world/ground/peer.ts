import { deflateSync } from 'node:zlib';
import { BinStream } from '../../src/engine/net/binStream.ts';
import { CheckWord } from '../../src/game/net/guard.ts';
import { type Message, type MessageClass, NameOf } from '../../src/game/net/protocol.ts';

/** Faults of a bad network, to test the client with. */
export interface NetworkFaults {
  /** Sends in pieces of this many bytes, wherever frames begin and end. */
  pieceBytes?: number;
  /** Holds what is sent back until this many bytes are together, or the pause is over. */
  minJoinedBytes?: number;
}

export interface Seed {
  id1: number;
  id2: number;
  rnd: number;
}

/** What a peer needs of its socket; a test has one without a network. */
export interface SocketLike {
  readonly writable: boolean;
  readonly remoteAddress?: string;
  /** True for a connection from another machine, which isn't the server owner's. */
  readonly isGuest?: boolean;
  /** Bytes that the other side hasn't taken yet. */
  readonly writableLength?: number;
  write(bytes: Uint8Array): unknown;
  end(): unknown;
  destroy(): unknown;
  pause?(): unknown;
  resume?(): unknown;
}

const maxRequestBytes = 64 << 10;
const compressFromBytes = 512;
/** A client that leaves more than this unread is disconnected. */
const maxUnreadBytes = 16 << 20;

/** Encodes a message. What goes to many players is encoded once, and sent with `sendFrame`. */
export function frameOf(message: Message): Buffer {
  const stream = new BinStream();
  stream.WriteInt(0);
  stream.WriteInt(message.getId());
  try {
    message.writing(stream);
  } catch (error) {
    throw new Error(`${NameOf(message.constructor)} lacks something`, { cause: error });
  }
  let frame = Buffer.from(stream.Bytes());
  let flag = 0;
  if (frame.length > compressFromBytes) {
    const body = deflateSync(frame.subarray(8), { level: 1 });
    if (body.length < frame.length - 8) {
      frame = Buffer.concat([frame.subarray(0, 8), body]);
      flag = 1;
    }
  }
  frame.writeUInt32BE(((flag << 24) | (frame.length - 4)) >>> 0, 0);
  return frame;
}

/** How long messages are collected. After a quiet time they are sent at once. */
const flushEveryMs = 30;

/**
 * Collects the messages of all connections. Every change is saved before they are sent: nobody is told of something
 * that a crash could take back.
 */
export class Outbox {
  private readonly pending = new Set<Peer>();
  private isScheduled = false;
  private lastFlushAt = 0;

  constructor(private readonly save: () => void = () => {}) {}

  add(peer: Peer): void {
    this.pending.add(peer);
    if (this.isScheduled) return;
    this.isScheduled = true;
    const waitMs = this.lastFlushAt + flushEveryMs - performance.now();
    if (waitMs > 0) setTimeout(() => this.flushAll(), waitMs);
    else process.nextTick(() => this.flushAll());
  }

  flushAll(): void {
    this.isScheduled = false;
    this.save();
    for (const peer of this.pending) {
      this.pending.delete(peer);
      peer.flush();
    }
    this.lastFlushAt = performance.now();
  }
}

/** The connection to a client: decodes and checks its requests, and encodes what it is sent. */
export class Peer {
  readonly address: string;
  /** Guests can't create the accounts of game masters. */
  readonly isGuest: boolean;
  /** When it last sent something. */
  lastHeardAt = performance.now();
  /** The check time of the last request. */
  checkTime = 0;
  /** A login is being checked, which takes long under a flood: meanwhile the client may be silent. */
  isLoggingIn = false;
  /** The client has closed the connection: requests that are still waiting are dropped. */
  isClosed = false;
  private receiveBuffer = new BinStream();
  private frames: Uint8Array[] = [];
  private partsToJoin: Buffer[] = [];

  constructor(
    private readonly socket: SocketLike,
    private checkCounter: number,
    private readonly faults: NetworkFaults,
    private readonly outbox: Outbox,
  ) {
    this.address = socket.remoteAddress ?? '';
    this.isGuest = socket.isGuest ?? false;
  }

  get isOpen(): boolean {
    return !this.isClosed && this.socket.writable;
  }

  /** The requests that the bytes complete, in order; an error means that the peer does not follow the protocol. */
  *parseRequests(bytes: Uint8Array, types: ReadonlyMap<number, MessageClass>): Generator<Message> {
    this.lastHeardAt = performance.now();
    const stream = this.receiveBuffer;
    stream.WriteBytes(bytes);
    stream.Rewind();
    let start = 0;
    while (stream.length() - start >= 4) {
      const length = stream.ReadUint();
      if (length < 12 || length > maxRequestBytes) throw new Error(`a request of ${length} bytes`);
      if (stream.length() - start < length + 4) break;
      const checkWord = stream.ReadInt();
      if (checkWord !== CheckWord(this.checkCounter, length)) throw new Error('a wrong check word');
      this.checkCounter++;
      const id = stream.ReadInt();
      this.checkTime = stream.ReadInt();
      const body = new BinStream(stream.ViewBytes(length - 12));
      start += length + 4;
      const type = types.get(id);
      if (!type) {
        logMissingHandler(id);
        continue;
      }
      const message = new type();
      message.reading(body);
      if (body.bytesAvailable() !== 0) throw new Error(`request ${id} does not fit its declaration`);
      yield message;
    }
    stream.SetData(stream.Bytes().slice(start));
  }

  send(message: Message): void {
    if (this.isOpen) this.sendFrame(frameOf(message));
  }

  /** Sends a message that `frameOf` has encoded. */
  sendFrame(frame: Uint8Array): void {
    this.frames.push(frame);
    this.outbox.add(this);
  }

  flush(): void {
    const { frames } = this;
    if (!frames.length) return;
    this.frames = [];
    if (!this.isOpen) return;
    if ((this.socket.writableLength ?? 0) > maxUnreadBytes) this.drop();
    else this.write(frames.length === 1 ? Buffer.from(frames[0]) : Buffer.concat(frames));
  }

  /** Writes raw bytes. Tests use it for what a broken server would send. */
  write(bytes: Buffer): void {
    const { pieceBytes, minJoinedBytes } = this.faults;
    if (minJoinedBytes) {
      this.partsToJoin.push(bytes);
      if (this.partsToJoin.length === 1) setTimeout(() => this.writeJoined(), 20);
      if (this.partsToJoin.reduce((sum, part) => sum + part.length, 0) >= minJoinedBytes) this.writeJoined();
    } else if (pieceBytes)
      for (let at = 0; at < bytes.length; at += pieceBytes) this.socket.write(bytes.subarray(at, at + pieceBytes));
    else this.socket.write(bytes);
  }

  private writeJoined(): void {
    const bytes = Buffer.concat(this.partsToJoin);
    this.partsToJoin = [];
    if (bytes.length) this.socket.write(bytes);
  }

  /** Closes the connection after everything has been sent. */
  close(): void {
    this.flush();
    this.writeJoined();
    this.socket.end();
  }

  /** Stops reading from this client until `resume`. */
  pause(): void {
    this.socket.pause?.();
  }

  resume(): void {
    this.socket.resume?.();
  }

  /** Drops the connection at once. */
  drop(): void {
    this.socket.destroy();
  }
}

const loggedIds = new Set<number>();
/** More than any client knows: others may invent ids. */
const maxLoggedIds = 1000;

/** Logs that the server ignores a request, once for each id: a client may send it every second. */
function logMissingHandler(id: number): void {
  if (loggedIds.has(id) || loggedIds.size >= maxLoggedIds) return;
  loggedIds.add(id);
  console.warn(`request ${id} has no handler: npm run where ${id}`);
}
