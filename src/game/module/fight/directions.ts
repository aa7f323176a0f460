import type { Point } from '#platform/point';

const eighthTurnRadians = Math.PI / 4;
/** Corrections for the diagonals, since the map is seen at an angle. */
const diagonalCorrections: Readonly<Record<number, number>> = { 1: 0.1, 3: -0.3, 5: 0.3, 7: -0.1 };
const RoundHalfUp = (n: number) => Math.floor(n + 0.5);

/**
 * Converts between directions (0 to 7), angles and points. Angles are in radians, 0 to the right, growing clockwise on
 * the screen.
 */
export const Directions = {
  DirToRadian: (dir: number): number => (dir - 2) * eighthTurnRadians,
  DirToRadian45: (dir: number): number => (dir - 2) * eighthTurnRadians + (diagonalCorrections[dir] ?? 0),

  /** In the scene's coordinates, where y grows upward. */
  GetTargetPointGL: ({ x, y }: Point, radian: number, distance: number): Point => ({
    x: RoundHalfUp(x + distance * Math.cos(radian)),
    y: RoundHalfUp(y - distance * Math.sin(radian)),
  }),

  /** In the map's coordinates, in pixels or cells, where y grows downward. */
  GetTargetPoint: ({ x, y }: Point, radian: number, distance: number): Point => ({
    x: RoundHalfUp(x + distance * Math.cos(radian)),
    y: RoundHalfUp(y + distance * Math.sin(radian)),
  }),

  PosToRadian: (a: Point, b: Point): number => Math.atan2(b.y - a.y, b.x - a.x),

  RadianToDir(radian: number): number {
    const dir = RoundHalfUp(radian / eighthTurnRadians + 2);
    return dir < 0 ? dir + 8 : dir;
  },

  PosToDir: (a: Point, b: Point): number => Directions.RadianToDir(Directions.PosToRadian(a, b)),
  RadianToAngle: (radian: number): number => (radian * 180) / Math.PI,
  AngleToRadian: (angle: number): number => (angle * Math.PI) / 180,
};
