import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { Md5 } from './md5';

test('digests agree with the standard ones, around the borders of a block too', () => {
  for (const text of ['', 'a', '青衫客', 'x'.repeat(55), 'x'.repeat(56), 'x'.repeat(64), '剑'.repeat(100)])
    expect(Md5(text)).toBe(createHash('md5').update(text).digest('hex'));
});
