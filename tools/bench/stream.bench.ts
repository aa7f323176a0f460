import { BinStream } from '../../src/engine/net/binStream.ts';
import { Long } from '../../src/engine/net/long.ts';
import { Position } from '../../src/engine/net/position.ts';
import * as mapMessages from '../../src/game/module/map/mapMessages.ts';
import { ReadFrames } from '../../src/game/net/frames.ts';
import { RegisterMessages } from '../../src/game/net/messagePool.ts';
import type { Result } from '../bench.ts';

const { ResNewRunPositionsMessage } = mapMessages;
const frames = 100_000;

RegisterMessages(mapMessages);

function stream(): Uint8Array {
  const written = new BinStream();
  for (let i = 0; i < frames; i++) {
    const body = new BinStream();
    const message = Object.assign(new ResNewRunPositionsMessage(), {
      personId: new Long(1 + (i % 200)),
      position: new Position(i % 4000, i % 3000),
      positions: [new Position(100, 200), new Position(300, 400)],
    });
    message.writing(body);
    written.WriteInt(body.length() + 4);
    written.WriteInt(message.getId());
    written.WriteBytes(body.Bytes());
  }
  return written.Bytes().slice();
}

/** The messages of a busy map, cut at random places, have to be read faster than a server sends them. */
export default async (): Promise<Result[]> => {
  const bytes = stream();
  const read = () => {
    const buffer = new BinStream();
    let seed = 7;
    let count = 0;
    for (let at = 0; at < bytes.length; ) {
      seed = (seed * 48271) % 2147483647;
      const end = Math.min(bytes.length, at + 1 + (seed % 4000));
      buffer.WriteBytes(bytes.subarray(at, end));
      buffer.Rewind();
      count += ReadFrames(buffer, () => {}).length;
      at = end;
    }
    if (count !== frames) throw new Error(`${count} frames of ${frames}`);
  };
  read();
  const before = process.memoryUsage().heapUsed;
  const start = performance.now();
  for (let i = 0; i < 5; i++) read();
  const perSecond = (5 * frames * 1000) / (performance.now() - start);
  globalThis.gc?.();
  const grown = (process.memoryUsage().heapUsed - before) / 2 ** 20;
  return [
    {
      name: `frames cut anywhere: ${Math.round(perSecond / 1000)} thousand a second`,
      ratio: perSecond / 200_000,
      goal: 1,
    },
    { name: `memory after 500,000 frames: ${grown.toFixed(1)} MB more`, ratio: 32 / Math.max(32, grown), goal: 1 },
  ];
};
