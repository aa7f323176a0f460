import pathfinding from 'pathfinding';
import { PathFinder } from '../../src/engine/scene/pathFinder.ts';

const gridSize = 400;
const pathCount = 1000;
const wallCount = 700;

/** A fixed seed, so that every run has the same walls and paths. */
let seed = 12345;
const randomBelow = (limit: number) => {
  seed = (seed * 48271) % 2147483647;
  return seed % limit;
};

/** Returns a grid of open cells (0) with long straight walls (1) across it. */
function createGrid(): number[][] {
  const rows = Array.from({ length: gridSize }, () => new Array<number>(gridSize).fill(0));
  for (let i = 0; i < wallCount; i++) {
    const [x, y, length, isAcross] = [
      randomBelow(gridSize),
      randomBelow(gridSize),
      10 + randomBelow(50),
      randomBelow(2),
    ];
    for (let k = 0; k < length; k++) {
      const [wallX, wallY] = isAcross ? [x + k, y] : [x, y + k];
      if (wallX < gridSize && wallY < gridSize) rows[wallY][wallX] = 1;
    }
  }
  return rows;
}

type Search = (x: number, y: number, endX: number, endY: number) => number;

export default function bench() {
  const rows = createGrid();
  const freeCells: [number, number][] = [];
  while (freeCells.length < 2 * pathCount) {
    const [x, y] = [randomBelow(gridSize), randomBelow(gridSize)];
    if (!rows[y][x]) freeCells.push([x, y]);
  }

  const ours = new PathFinder(
    gridSize,
    gridSize,
    rows.flat().map((cell) => 1 - cell),
  );
  const theirs = new pathfinding.AStarFinder();
  const grid = new pathfinding.Grid(rows) as pathfinding.Grid & { nodes: Record<string, unknown>[][] };

  const measureSearches = (search: Search) => {
    const start = performance.now();
    const lengths = Array.from({ length: pathCount }, (_, i) => search(...freeCells[2 * i], ...freeCells[2 * i + 1]));
    return { lengths, time: performance.now() - start };
  };
  const ourSearch: Search = (...ends) => ours.FindPath(...ends).length;
  measureSearches(ourSearch);
  const ourResult = measureSearches(ourSearch);
  const theirResult = measureSearches((...ends) => {
    // Resetting the nodes is cheaper than a new grid for each search.
    for (const row of grid.nodes)
      for (const node of row) {
        node.g = node.f = node.h = 0;
        node.opened = node.closed = false;
        node.parent = undefined;
      }
    return theirs.findPath(...ends, grid).length;
  });
  if (ourResult.lengths.some((length, i) => length !== theirResult.lengths[i]))
    throw new Error('the paths differ in length');
  return [
    {
      name: '1,000 paths over 400 by 400 cells, compared with the package pathfinding',
      ratio: theirResult.time / ourResult.time,
      goal: 10,
    },
  ];
}
