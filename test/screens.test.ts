import { afterAll, beforeAll, expect, test } from 'vitest';
import { type OpenGallery, openGallery } from '../tools/gallery/open.ts';

let gallery: OpenGallery;

beforeAll(async () => {
  gallery = await openGallery();
}, 60_000);

afterAll(() => gallery?.close());

test('whatever the gallery shows leaves nothing behind, however often it opens and closes', async () => {
  const left: string[] = [];
  for (const name of await gallery.ask('names')) left.push(...(await gallery.ask('leaks', name, 50)));
  expect(left).toEqual([]);
}, 600_000);
