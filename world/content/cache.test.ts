import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { cacheFolder, readCached, writeCached } from './cache.ts';

test.each(['', '\0\0'])('a cached file that a power failure has emptied counts as missing: %j', (content) => {
  const name = `test-${process.pid}`;
  writeCached(name, content);
  expect(readCached(name)).toBe(null);
  rmSync(join(cacheFolder, name));
});
