import { randomBytes } from 'node:crypto';
import { deflateSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { Inflate } from './inflate';

const limit = 1 << 20;
const noise = randomBytes(40_000);

test.each([
  ['hardly', noise],
  ['as tables do', Buffer.concat(Array.from({ length: 9 }, () => noise))],
  ['more than expected', Buffer.concat(Array.from({ length: 26 }, () => noise.subarray(0, 30_000)))],
])('data that grows %s is inflated whole', (_, data) => {
  expect(Buffer.compare(Inflate(deflateSync(data), limit), data)).toBe(0);
});

test.each([
  ['grows beyond the limit', deflateSync(Buffer.concat([noise, Buffer.alloc(limit)])), 'inflates beyond'],
  ['is cut short', deflateSync(noise).subarray(0, 30_000), 'unexpected EOF'],
])('data that %s is refused', (_, bytes, reason) => {
  expect(() => Inflate(bytes, limit)).toThrow(reason);
});
