import { MDirection } from '#engine/common/mDirection';
import { ToolMap } from '#engine/common/toolMap';
import type { Point } from '#platform/point';

/** The part of the grid that is needed to find a better target. */
export interface WalkableGrid {
  GridIsWork(x: number, y: number): boolean;
  RegionOf(x: number, y: number): number;
}

const { dirArrx, dirArry, CalcEndPtByDir } = ToolMap;
/** Around the target. */
const maxSearchCells = 10;
/** See `TryFloodFill`. */
const minFloodSteps = 8;

/**
 * The sides of a ring around the target, the one toward the start first. Each is searched from its middle to both ends.
 * `turn` and `sweeps` are directions relative to that of the start, in steps of 45 degrees.
 */
const ringSides = [
  { turn: 0, isShort: false, sweeps: [-3, 3] },
  { turn: 2, isShort: true, sweeps: [-1, 5] },
  { turn: -2, isShort: true, sweeps: [-5, 1] },
  { turn: 4, isShort: false, sweeps: [1, 7] },
];

/** A cell near the end that can be reached from the start, those on the start's side first; else the end itself. */
export function NearestReachable(ground: WalkableGrid, start: Point, end: Point): Point {
  const region = ground.RegionOf(start.x, start.y);
  if (region < 0 || ground.RegionOf(end.x, end.y) < 0 || ground.RegionOf(end.x, end.y) === region) return end;
  const toStart = Math.max(MDirection.UP, MDirection.GetDir(end.x, end.y, start.x, start.y));
  const IsReachable = ({ x, y }: Point) => ground.RegionOf(x, y) === region && ground.GridIsWork(x, y);
  for (let distance = 1; distance <= maxSearchCells; distance++)
    for (const { turn, isShort, sweeps } of ringSides) {
      const middle = CalcEndPtByDir(end, MDirection.GetOffDir(toStart, turn), distance);
      if (IsReachable(middle)) return middle;
      for (let k = 1; k <= distance - (isShort ? 1 : 0); k++)
        for (const sweep of sweeps) {
          const cell = CalcEndPtByDir(middle, MDirection.GetOffDir(toStart, sweep), k);
          if (IsReachable(cell)) return cell;
        }
    }
  return end;
}

/** The first free cell along the eight directions, one ring after the other; else the end itself. */
export function NearestFree(ground: WalkableGrid, end: Point): Point {
  if (ground.GridIsWork(end.x, end.y)) return end;
  for (let i = 0; i < 100; i++) {
    const cell = CalcEndPtByDir(end, i % 8, (i >> 3) + 1);
    if (ground.GridIsWork(cell.x, cell.y)) return cell;
  }
  return end;
}

/**
 * Counts the steps over free cells from here, up to `max`. Cells may be counted again, so two free neighbours are
 * enough to reach `max`. Meeting the expected cell is enough, too.
 */
export function TryFloodFill(
  ground: WalkableGrid,
  x: number,
  y: number,
  expected: Point,
  count: number,
  max: number,
): number {
  if (x === expected.x && y === expected.y) return max;
  let steps = count + (ground.GridIsWork(x, y) ? 1 : 0);
  for (let dir = 0; dir < 8 && steps < max; dir++) {
    const [nextX, nextY] = [x + dirArrx[dir], y + dirArry[dir]];
    if (ground.GridIsWork(nextX, nextY)) steps = TryFloodFill(ground, nextX, nextY, expected, steps, max);
  }
  return Math.min(steps, max);
}

/** Whether no two free cells are next to each other at the cell or around it, so that nothing leads there. */
export const IsBoxedIn = (ground: WalkableGrid, { x, y }: Point, expected: Point): boolean =>
  TryFloodFill(ground, x, y, expected, 0, minFloodSteps) < minFloodSteps;
