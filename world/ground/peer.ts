import { deflateSync } from 'node:zlib';
import { BinStream } from '../../src/engine/net/binStream.ts';
import { CheckWord } from '../../src/game/net/guard.ts';
import { type Message, type MessageClass, NameOf } from '../../src/game/net/protocol.ts';

/** Ways to be an awkward network, for trying the client against it. */
export interface Weather {
  /** Sends in pieces of this many bytes, wherever frames begin and end. */
  pieces?: number;
  /** Holds what is sent back until this many bytes are together, or the pause is over. */
  joined?: number;
}

export interface Seed {
  id1: number;
  id2: number;
  rnd: number;
}

/** What a peer needs of its socket; a test has one without a network. */
export interface Wire {
  readonly writable: boolean;
  readonly remoteAddress?: string;
  /** Bytes that the other side hasn't taken yet. */
  readonly writableLength?: number;
  write(bytes: Uint8Array): unknown;
  end(): unknown;
  destroy(): unknown;
  pause?(): unknown;
  resume?(): unknown;
}

const longestRequest = 64 << 10;
const compressFrom = 512;
/** Bytes that wait for a client before it is given up: it doesn't read. */
const mostWaiting = 16 << 20;

/** A message as it travels; who tells many people the same encodes it once. */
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
  if (frame.length > compressFrom) {
    const body = deflateSync(frame.subarray(8), { level: 1 });
    if (body.length < frame.length - 8) {
      frame = Buffer.concat([frame.subarray(0, 8), body]);
      flag = 1;
    }
  }
  frame.writeUInt32BE(((flag << 24) | (frame.length - 4)) >>> 0, 0);
  return frame;
}

/** Milliseconds between two rounds of news: a crowd hears much at once, and a quiet world answers at once. */
const pause = 30;

/**
 * What the server has to say at the end of a turn. Everything that was changed is saved first: nobody is told of something
 * that a crash could take back.
 */
export class Outbox {
  private readonly full = new Set<Peer>();
  private isAwaited = false;
  private last = 0;

  constructor(private readonly save: () => void = () => {}) {}

  add(peer: Peer): void {
    this.full.add(peer);
    if (this.isAwaited) return;
    this.isAwaited = true;
    const left = this.last + pause - performance.now();
    if (left > 0) setTimeout(() => this.empty(), left);
    else process.nextTick(() => this.empty());
  }

  empty(): void {
    this.isAwaited = false;
    this.save();
    for (const peer of this.full) {
      this.full.delete(peer);
      peer.flush();
    }
    this.last = performance.now();
  }
}

/** One client on the line: cuts its requests out of the stream, checks their guard, and frames what it is sent. */
export class Peer {
  readonly address: string;
  /** When it last said something. */
  heard = performance.now();
  /** It has hung up: what it has said before isn't heard any more. */
  isClosed = false;
  private received = new BinStream();
  private frames: Uint8Array[] = [];
  private waiting: Buffer[] = [];

  constructor(
    private readonly wire: Wire,
    private counter: number,
    private readonly weather: Weather,
    private readonly outbox: Outbox,
  ) {
    this.address = wire.remoteAddress ?? '';
  }

  get isOpen(): boolean {
    return !this.isClosed && this.wire.writable;
  }

  /** The requests that the bytes complete, in order; an error means that the peer does not follow the protocol. */
  *requests(bytes: Uint8Array, types: ReadonlyMap<number, MessageClass>): Generator<Message> {
    this.heard = performance.now();
    const stream = this.received;
    stream.WriteBytes(bytes);
    stream.Rewind();
    let start = 0;
    while (stream.length() - start >= 4) {
      const length = stream.ReadUint();
      if (length < 12 || length > longestRequest) throw new Error(`a request of ${length} bytes`);
      if (stream.length() - start < length + 4) break;
      const checkWord = stream.ReadInt();
      if (checkWord !== CheckWord(this.counter, length)) throw new Error('a wrong check word');
      this.counter++;
      const id = stream.ReadInt();
      stream.ReadInt();
      const body = new BinStream(stream.ViewBytes(length - 12));
      start += length + 4;
      const type = types.get(id);
      if (!type) {
        unknown(id);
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
    if (this.isOpen) this.pass(frameOf(message));
  }

  /** A frame that may go to others, too. */
  pass(frame: Uint8Array): void {
    this.frames.push(frame);
    this.outbox.add(this);
  }

  flush(): void {
    const { frames } = this;
    if (!frames.length) return;
    this.frames = [];
    if (!this.isOpen) return;
    if ((this.wire.writableLength ?? 0) > mostWaiting) this.cut();
    else this.write(frames.length === 1 ? Buffer.from(frames[0]) : Buffer.concat(frames));
  }

  /** Bytes as they are, for trying what a broken server would send. */
  write(bytes: Buffer): void {
    const { pieces, joined } = this.weather;
    if (joined) {
      this.waiting.push(bytes);
      if (this.waiting.length === 1) setTimeout(() => this.join(), 20);
      if (this.waiting.reduce((sum, part) => sum + part.length, 0) >= joined) this.join();
    } else if (pieces)
      for (let at = 0; at < bytes.length; at += pieces) this.wire.write(bytes.subarray(at, at + pieces));
    else this.wire.write(bytes);
  }

  private join(): void {
    const bytes = Buffer.concat(this.waiting);
    this.waiting = [];
    if (bytes.length) this.wire.write(bytes);
  }

  /** Lets what was sent arrive first. */
  close(): void {
    this.flush();
    this.join();
    this.wire.end();
  }

  /** Hears nothing more from it for a while; the others go on. */
  pause(): void {
    this.wire.pause?.();
  }

  resume(): void {
    this.wire.resume?.();
  }

  /** As if the line had been cut. */
  cut(): void {
    this.wire.destroy();
  }
}

const missed = new Set<number>();
/** There are fewer that any client knows. */
const mostMissed = 1000;

/** Once each: a client may ask every second. */
function unknown(id: number): void {
  if (missed.has(id) || missed.size >= mostMissed) return;
  missed.add(id);
  console.log(`no answer yet to request ${id}`);
}
