/*
 * Checks that `Inflate` gives back byte for byte what `deflateSync` packed while the result stays
 * below `maxBytes`, and that it throws for a stream that grows past that limit or is truncated.
 */
import { randomBytes } from 'node:crypto';
import { deflateSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { Inflate } from './inflate';

const maxBytes = 1 << 20;
/**
 * Random bytes hardly compress, so cutting their stream at 30,000 bytes loses real data.
 */
const randomData = randomBytes(40_000);

test.each([
  ['hardly', randomData],
  ['as tables do', Buffer.concat(Array.from({ length: 9 }, () => randomData))],
  ['more than expected', Buffer.concat(Array.from({ length: 26 }, () => randomData.subarray(0, 30_000)))],
])('data that grows %s is inflated whole', (_, data) => {
  expect(Buffer.compare(Inflate(deflateSync(data), maxBytes), data)).toBe(0);
});

test.each([
  ['grows beyond the limit', deflateSync(Buffer.concat([randomData, Buffer.alloc(maxBytes)])), 'inflates beyond'],
  ['is cut short', deflateSync(randomData).subarray(0, 30_000), 'unexpected EOF'],
])('data that %s is refused', (_, bytes, reason) => {
  expect(() => Inflate(bytes, maxBytes)).toThrow(reason);
});
