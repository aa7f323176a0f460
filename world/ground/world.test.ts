import { expect, test, vi } from 'vitest';
import { mapList } from '../content/places.ts';
import { World } from './world.ts';

const builtGrids = vi.hoisted(() => new Set<number>());
vi.mock('../content/places.ts', async (original) => {
  const places = await original<typeof import('../content/places.ts')>();
  return { ...places, mapGrid: (id: number) => builtGrids.add(id) && places.mapGrid(id) };
});

test('all map grids are built before the first player comes, who would have to wait for them', async () => {
  const world = new World(null);
  world.startClock();
  await expect.poll(() => [...builtGrids]).toEqual(Object.values(mapList).map(({ id }) => id));
  world.close();
});
