import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { cacheFolder, readCached, writeCached } from './cache.ts';

test('a cached file that a power failure has emptied counts as missing', () => {
  const name = `test-${process.pid}`;
  writeCached(name, '');
  expect(readCached(name)).toBe(null);
  rmSync(join(cacheFolder, name));
});
