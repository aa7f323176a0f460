import type { Socket } from 'node:net';
import { deflateSync } from 'node:zlib';
import { BinStream } from '../../src/engine/net/binStream.ts';
import { CheckWord } from '../../src/game/net/guard.ts';
import type { Message, MessageClass } from '../../src/game/net/protocol.ts';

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

const longestRequest = 64 << 10;
const compressFrom = 512;

/** One client on the line: cuts its requests out of the stream, checks their guard, and frames what it is sent. */
export class Peer {
  readonly address: string;
  private readonly socket: Socket;
  private received = new BinStream();
  private waiting: Buffer[] = [];

  constructor(
    socket: Socket,
    private counter: number,
    private readonly weather: Weather,
  ) {
    this.socket = socket;
    this.address = socket.remoteAddress ?? '';
    socket.setNoDelay(true);
  }

  get isOpen(): boolean {
    return this.socket.writable;
  }

  /** The requests that the bytes complete, in order; an error means that the peer does not follow the protocol. */
  *requests(bytes: Uint8Array, types: ReadonlyMap<number, MessageClass>): Generator<Message> {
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
        console.log(`no answer yet to request ${id}`);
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
    if (!this.isOpen) return;
    const stream = new BinStream();
    stream.WriteInt(0);
    stream.WriteInt(message.getId());
    message.writing(stream);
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
    this.write(frame);
  }

  /** Bytes as they are, for trying what a broken server would send. */
  write(bytes: Buffer): void {
    const { pieces, joined } = this.weather;
    if (joined) {
      this.waiting.push(bytes);
      if (this.waiting.length === 1) setTimeout(() => this.flush(), 20);
      if (this.waiting.reduce((sum, part) => sum + part.length, 0) >= joined) this.flush();
    } else if (pieces)
      for (let at = 0; at < bytes.length; at += pieces) this.socket.write(bytes.subarray(at, at + pieces));
    else this.socket.write(bytes);
  }

  private flush(): void {
    const bytes = Buffer.concat(this.waiting);
    this.waiting = [];
    if (bytes.length) this.socket.write(bytes);
  }

  /** Lets what was sent arrive first. */
  close(): void {
    this.flush();
    this.socket.end();
  }

  /** As if the line had been cut. */
  cut(): void {
    this.socket.destroy();
  }
}
