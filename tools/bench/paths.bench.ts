import pathfinding from 'pathfinding';
import { PathFinder } from '../../src/engine/scene/pathFinder.ts';

const size = 400;
const pairs = 1000;
const walls = 700;

/** The same numbers in every run. */
let seed = 12345;
const below = (limit: number) => {
  seed = (seed * 48271) % 2147483647;
  return seed % limit;
};

/** Open ground with long straight walls across it. */
function ground(): number[][] {
  const rows = Array.from({ length: size }, () => new Array<number>(size).fill(0));
  for (let i = 0; i < walls; i++) {
    const [x, y, length, isAcross] = [below(size), below(size), 10 + below(50), below(2)];
    for (let k = 0; k < length; k++) {
      const [wallX, wallY] = isAcross ? [x + k, y] : [x, y + k];
      if (wallX < size && wallY < size) rows[wallY][wallX] = 1;
    }
  }
  return rows;
}

type Search = (x: number, y: number, endX: number, endY: number) => number;

export default function bench() {
  const rows = ground();
  const free: [number, number][] = [];
  while (free.length < 2 * pairs) {
    const [x, y] = [below(size), below(size)];
    if (!rows[y][x]) free.push([x, y]);
  }

  const ours = new PathFinder(
    size,
    size,
    rows.flat().map((cell) => 1 - cell),
  );
  const theirs = new pathfinding.AStarFinder();
  const grid = new pathfinding.Grid(rows) as pathfinding.Grid & { nodes: Record<string, unknown>[][] };

  const measure = (search: Search) => {
    const start = performance.now();
    const lengths = Array.from({ length: pairs }, (_, i) => search(...free[2 * i], ...free[2 * i + 1]));
    return { lengths, time: performance.now() - start };
  };
  const ourSearch: Search = (...ends) => ours.FindPath(...ends).length;
  measure(ourSearch);
  const mine = measure(ourSearch);
  const other = measure((...ends) => {
    // Cheaper than a new copy of the grid for each search.
    for (const row of grid.nodes)
      for (const node of row) {
        node.g = node.f = node.h = 0;
        node.opened = node.closed = false;
        node.parent = undefined;
      }
    return theirs.findPath(...ends, grid).length;
  });
  if (mine.lengths.some((length, i) => length !== other.lengths[i])) throw new Error('the ways differ in length');
  return [{ name: '1,000 ways over 400 by 400 cells, beside pathfinding', ratio: other.time / mine.time, goal: 10 }];
}
