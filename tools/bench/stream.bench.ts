import { BinStream } from '../../src/engine/net/binStream.ts';
import { Long } from '../../src/engine/net/long.ts';
import { Position } from '../../src/engine/net/position.ts';
import * as mapMessages from '../../src/game/module/map/mapMessages.ts';
import { ReadFrames } from '../../src/game/net/frames.ts';
import { RegisterMessages } from '../../src/game/net/messagePool.ts';
import { patch } from '../../test/patch.ts';
import type { Result } from '../bench.ts';

const { ResNewRunPositionsMessage } = mapMessages;
const frameCount = 100_000;

RegisterMessages(mapMessages);

function createByteStream(): Uint8Array {
  const writer = new BinStream();
  for (let i = 0; i < frameCount; i++) {
    const body = new BinStream();
    const message = patch(new ResNewRunPositionsMessage(), {
      personId: new Long(1 + (i % 200)),
      position: new Position(i % 4000, i % 3000),
      positions: [new Position(100, 200), new Position(300, 400)],
    });
    message.writing(body);
    writer.WriteInt(body.length() + 4);
    writer.WriteInt(message.getId());
    writer.WriteBytes(body.Bytes());
  }
  return writer.Bytes().slice();
}

/** Measures how fast the messages of a busy map are parsed when they arrive in pieces of random length. */
export default async (): Promise<Result[]> => {
  const bytes = createByteStream();
  const readAllFrames = () => {
    const buffer = new BinStream();
    let seed = 7;
    let count = 0;
    for (let offset = 0; offset < bytes.length; ) {
      seed = (seed * 48271) % 2147483647;
      const end = Math.min(bytes.length, offset + 1 + (seed % 4000));
      buffer.WriteBytes(bytes.subarray(offset, end));
      buffer.Rewind();
      count += ReadFrames(buffer, () => {}).length;
      offset = end;
    }
    if (count !== frameCount) throw new Error(`${count} frames of ${frameCount}`);
  };
  readAllFrames();
  const bytesBefore = process.memoryUsage().heapUsed;
  const start = performance.now();
  for (let i = 0; i < 5; i++) readAllFrames();
  const framesPerSecond = (5 * frameCount * 1000) / (performance.now() - start);
  globalThis.gc?.();
  const grownMb = (process.memoryUsage().heapUsed - bytesBefore) / 2 ** 20;
  return [
    {
      name: `messages in pieces of random length: ${Math.round(framesPerSecond / 1000)} thousand a second`,
      ratio: framesPerSecond / 200_000,
      goal: 1,
    },
    {
      name: `memory grows by ${grownMb.toFixed(1)} MB with 500,000 messages`,
      ratio: 32 / Math.max(32, grownMb),
      goal: 1,
    },
  ];
};
