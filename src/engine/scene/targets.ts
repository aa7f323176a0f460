import { MDirection } from '#engine/common/mDirection';
import { ToolMap } from '#engine/common/toolMap';
import type { Point } from '#platform/point';

/** What of the grid it takes to find a better target. */
export interface Ground {
  GridIsWork(x: number, y: number): boolean;
  RegionOf(x: number, y: number): number;
}

const { dirArrx, dirArry, CalcEndPtByDir } = ToolMap;
const rings = 10;
const enough = 8;

/** How each side of a ring lies to the way toward the start, and how it is walked: from its middle, to both ends. */
const sides = [
  { turn: 0, isShort: false, sweeps: [-3, 3] },
  { turn: 2, isShort: true, sweeps: [-1, 5] },
  { turn: -2, isShort: true, sweeps: [-5, 1] },
  { turn: 4, isShort: false, sweeps: [1, 7] },
];

/** A cell near the end that can be reached from the start, those on the start's side first; else the end itself. */
export function NearestReachable(ground: Ground, start: Point, end: Point): Point {
  const region = ground.RegionOf(start.x, start.y);
  if (region < 0 || ground.RegionOf(end.x, end.y) < 0 || ground.RegionOf(end.x, end.y) === region) return end;
  const toStart = Math.max(MDirection.UP, MDirection.GetDir(end.x, end.y, start.x, start.y));
  const IsGood = ({ x, y }: Point) => ground.RegionOf(x, y) === region && ground.GridIsWork(x, y);
  for (let distance = 1; distance <= rings; distance++)
    for (const { turn, isShort, sweeps } of sides) {
      const middle = CalcEndPtByDir(end, MDirection.GetOffDir(toStart, turn), distance);
      if (IsGood(middle)) return middle;
      for (let k = 1; k <= distance - (isShort ? 1 : 0); k++)
        for (const sweep of sweeps) {
          const cell = CalcEndPtByDir(middle, MDirection.GetOffDir(toStart, sweep), k);
          if (IsGood(cell)) return cell;
        }
    }
  return end;
}

/** The first free cell along the eight directions, one ring after the other; else the end itself. */
export function NearestFree(ground: Ground, end: Point): Point {
  if (ground.GridIsWork(end.x, end.y)) return end;
  for (let i = 0; i < 100; i++) {
    const cell = CalcEndPtByDir(end, i % 8, (i >> 3) + 1);
    if (ground.GridIsWork(cell.x, cell.y)) return cell;
  }
  return end;
}

/**
 * Counts the steps of a walk that may turn back, up to `max`. Any two free neighbours are enough for that, and so is
 * meeting the cell that is expected.
 */
export function TryFloodFill(
  ground: Ground,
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

/** Whether nothing but single free cells lies around. */
export const IsBoxedIn = (ground: Ground, { x, y }: Point, expected: Point): boolean =>
  TryFloodFill(ground, x, y, expected, 0, enough) < enough;
