import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { contentFile } from './content.ts';

const shop = vi.hoisted(() => ({ cache: '', source: 'old', wait: async () => {} }));
vi.mock('./kept.ts', async (original) => {
  shop.cache = mkdtempSync(join(tmpdir(), 'content-'));
  return { ...(await original<object>()), cache: shop.cache };
});
vi.mock('./sources.ts', () => ({ hashOf: () => shop.source }));
vi.mock('./workers.ts', () => ({
  run: async () => {
    await shop.wait();
    return { light: Buffer.from(shop.source) };
  },
}));
afterAll(() => rmSync(shop.cache, { recursive: true }));

const light = async () => String(await contentFile('res/other/foot.png'));

test('a file that was drawn while its sources changed isn’t stored for the old sources', async () => {
  shop.wait = async () => void (shop.source = 'new');
  expect(await light()).toBe('new');
  shop.wait = async () => {};
  shop.source = 'old';
  expect(await light()).toBe('old');
});
