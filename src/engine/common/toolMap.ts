import { Position } from '#engine/net/position';
import type { Point } from '#platform/point';
import { MDirection } from './mDirection';

const cellPx = 50;
const halfCellPx = 25;
/** Half of the sector of 45 degrees that each direction has, in radians. */
const halfSector = Math.PI / 8;

const dirArrx = [0, 1, 1, 1, 0, -1, -1, -1];
const dirArry = [-1, -1, 0, 1, 1, 1, 0, -1];

/** Map pixels grow downward from the map's upper left corner; the scene's y is theirs negated. */
export const ToolMap = {
  dgw: cellPx,
  dgh: cellPx,
  dgwhalf: halfCellPx,
  dghhalf: halfCellPx,
  dirArrx,
  dirArry,

  /**
   * Returns the cell of a map pixel. A pixel less than a cell beyond the left or upper edge counts as the first cell.
   */
  PixPt2GridPt: (x: number, y: number): Point => ({ x: (x / cellPx) | 0, y: (y / cellPx) | 0 }),

  Pos2GridPt: (pos: Point): Point => ToolMap.PixPt2GridPt(pos.x, pos.y),

  GridPt2PixPt(x: number, y: number, ismiddle?: boolean): Point {
    const offset = ismiddle ? halfCellPx : 0;
    return { x: x * cellPx + offset, y: y * cellPx + offset };
  },

  ArrayGridPt2PixPt: (list: readonly (readonly [number, number])[]): Position[] =>
    list.map(([x, y]) => new Position(x * cellPx + halfCellPx, y * cellPx + halfCellPx)),

  CalcEndPtByDir: (start: Point, dir: number, steps: number): Point => ({
    x: start.x + dirArrx[dir] * steps,
    y: start.y + dirArry[dir] * steps,
  }),

  LerpPoint: (start: Point, end: Point, per: number): Point => ({
    x: start.x + (end.x - start.x) * per,
    y: start.y + (end.y - start.y) * per,
  }),

  /** Returns the direction on the map from one point to the other: the nearest of the eight. */
  CalcDirSlant,

  /** Returns the direction on the map from one point to the other, by the signs of the differences alone. */
  CalcDir: (pt1: Point, pt2: Point): number => MDirection.GetDir(pt1.x, pt1.y, pt2.x, pt2.y),

  /**
   * Returns the direction in the scene, where y grows upward, from one point to the other, in sectors of 45 degrees.
   */
  CalcDirByAngle(sx: number, sy: number, ex: number, ey: number): number {
    const angle = ToolMap.GetAngle(sx, sy, ex, ey);
    // The right is `MDirection.RIGHT` (2), and every 45 degrees counter-clockwise are one direction less.
    return (10 - Math.floor((angle + 22.5) / 45)) % 8;
  },

  /** Returns the angle from the first point to the second in degrees, above -180 and up to 180. 0 is the right. */
  GetAngle: (x1: number, y1: number, x2: number, y2: number): number => {
    const angle = (Math.atan2(y2 - y1, x2 - x1) * 180) / Math.PI;
    return angle === -180 ? 180 : angle;
  },

  /** Returns the angle on the map from the first point to the second, in degrees clockwise from 0 (up) to 360. */
  GetAngle360(x1: number, y1: number, x2: number, y2: number): number {
    const angle = ToolMap.GetAngle(x1, y1, x2, y2);
    return angle >= -90 ? angle + 90 : angle + 450;
  },

  CalcDistance: (a: Point, b: Point): number => Math.sqrt((a.x - b.x) ** 2 + (a.y - b.y) ** 2),

  CalcDistanceRect: (a: Point, b: Point): number => Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y)),

  /**
   * Decodes a path into the ends of its straight parts; null if a code is invalid. The lowest five bits of a code are
   * the length in cells, the others the direction.
   */
  PathToWay(codes: ArrayLike<number>, begin: Point): Point[] | null {
    let at = ToolMap.Pos2GridPt(begin);
    const way: Point[] = [];
    for (let i = 0; i < codes.length; i++) {
      const code = codes[i];
      if (code < 0) return null;
      at = ToolMap.CalcEndPtByDir(at, code >> 5, code & 31);
      way.push(ToolMap.GridPt2PixPt(at.x, at.y, true));
    }
    return way.length ? way : null;
  },
};

function CalcDirSlant(pt1: Point, pt2: Point): number;
function CalcDirSlant(x1: number, y1: number, x2: number, y2: number): number;
function CalcDirSlant(a: Point | number, b: Point | number, c?: number, d?: number): number {
  if (typeof a === 'number')
    return c === undefined || d === undefined ? MDirection.NONE : SlantDirection(a, b as number, c, d);
  const end = b as Point;
  return SlantDirection(Math.trunc(a.x), Math.trunc(a.y), Math.trunc(end.x), Math.trunc(end.y));
}

/** Returns the nearest of the eight directions. y counts downward, as on the map. */
function SlantDirection(x1: number, y1: number, x2: number, y2: number): number {
  if (y1 === y2) return x1 < x2 ? MDirection.RIGHT : x1 > x2 ? MDirection.LEFT : MDirection.NONE;
  const vertical = y1 < y2 ? MDirection.DOWN : MDirection.UP;
  if (x1 === x2) return vertical;
  const toRight = x1 < x2;
  // The angle of the line against the horizontal, from -90° to 90°: positive if it rises to the right.
  const angle = Math.atan((y1 - y2) / (x2 - x1));
  if (angle > -halfSector && angle <= halfSector) return toRight ? MDirection.RIGHT : MDirection.LEFT;
  if (angle > halfSector && angle <= 3 * halfSector) return toRight ? MDirection.RIGHT_UP : MDirection.LEFT_DOWN;
  if (angle > -3 * halfSector && angle <= -halfSector) return toRight ? MDirection.RIGHT_DOWN : MDirection.LEFT_UP;
  return vertical;
}
