import { expect, test } from 'vitest';
import { PathFinder } from '../../src/engine/scene/pathFinder.ts';
import { SmoothPath } from '../../src/game/base/scene/control/smoothPath.ts';
import { mapList } from '../content/places.ts';
import { openTables } from '../tables/build.ts';
import { cellCenter, cellOf, gridOf, isOpenCell, isWalkablePath, nearestOpenPoint } from './maps.ts';
import { Walk } from './walk.ts';

test('the server accepts every path that the client finds, from wherever the player stops on the last one', () => {
  openTables();
  let seed = 11;
  const randomBelow = (count: number) => (seed = (seed * 16807) % 2147483647) % count;
  for (const { id } of Object.values(mapList)) {
    const grid = gridOf(id);
    const finder = new PathFinder(grid.width, grid.height, grid.walkable);
    const somewhere = () =>
      nearestOpenPoint(grid, { x: cellCenter(randomBelow(grid.width)), y: cellCenter(randomBelow(grid.height)) });
    let at = somewhere();
    for (let i = 0; i < 1500; i++) {
      const goal = somewhere();
      const path = finder.FindPath(cellOf(at.x), cellOf(at.y), cellOf(goal.x), cellOf(goal.y));
      if (path.length < 2) {
        at = somewhere();
        continue;
      }
      const corners = SmoothPath(
        path.map(([x, y]) => ({ x, y })),
        ({ x, y }) => isOpenCell(grid, x, y),
      );
      const way = corners.slice(1).map(({ x, y }) => ({ x: cellCenter(x), y: cellCenter(y) }));
      expect(isWalkablePath(grid, at, way), `${id}: from ${at.x}, ${at.y} to ${way[0].x}, ${way[0].y}`).toBe(true);
      const { x, y } = new Walk([at, ...way], 1, 0).positionAt(randomBelow(3_000_000));
      at = { x: Math.round(x), y: Math.round(y) };
    }
  }
});

test('for a point far outside the map, nearestOpen returns an open cell', () => {
  openTables();
  const grid = gridOf(mapList.village.id);
  for (const [x, y] of [
    [-32_768, 0],
    [32_767, 122],
    [500, 32_767],
  ]) {
    const to = nearestOpenPoint(grid, { x, y });
    expect(isOpenCell(grid, cellOf(to.x), cellOf(to.y))).toBe(true);
  }
});
