import { afterAll, beforeAll, expect, test } from 'vitest';
import { type OpenGallery, openGallery } from '../tools/gallery/open.ts';

const rounds = 6;
let gallery: OpenGallery;

// What nobody sees may be small and bare.
beforeAll(async () => {
  gallery = await openGallery({ width: 267, height: 150 }, { pages: 3, hasLands: false });
});

afterAll(() => gallery?.close());

test('whatever the gallery shows leaves nothing behind, however often it opens and closes', async () => {
  const names: string[] = await gallery.ask('names');
  const left: string[] = [];
  const check = async (ask: OpenGallery['ask']) => {
    for (let name = names.pop(); name; name = names.pop()) left.push(...(await ask('leaks', name, rounds)));
  };
  await Promise.all(gallery.asks.map(check));
  expect(left).toEqual([]);
}, 1_800_000);
