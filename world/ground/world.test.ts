import { expect, test, vi } from 'vitest';
import { mapList } from '../content/places.ts';
import { World } from './world.ts';

const laidOut = vi.hoisted(() => new Set<number>());
vi.mock('../content/places.ts', async (original) => {
  const places = await original<typeof import('../content/places.ts')>();
  return { ...places, mapGrid: (id: number) => laidOut.add(id) && places.mapGrid(id) };
});

test('every ground is laid out before somebody comes, who would have to stand still for it', async () => {
  const world = new World(null);
  world.open();
  await expect.poll(() => [...laidOut]).toEqual(Object.values(mapList).map(({ id }) => id));
  world.close();
});
