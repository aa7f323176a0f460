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

test('a timer can cancel another one that is due in the same tick', () => {
  const world = new World(null);
  const cancelled = vi.fn();
  world.after(null, 10, () => cancel());
  const cancel = world.after(null, 20, cancelled);
  world.skipTime(100);
  expect(cancelled).not.toHaveBeenCalled();
});

test('nobody counts as just disconnected for hours because the machine’s clock was set back', () => {
  const world = new World(null);
  const role = world.roles.createRole(world.roles.channelAccount('user|channel'), '李听雨', 1);
  role.seen = world.date;
  expect(world.mayReconnect(role)).toBe(true);
  world.skipTime(60_000);
  vi.setSystemTime(Date.now() - 3_600_000);
  expect(world.mayReconnect(role)).toBe(false);
  vi.useRealTimers();
});
