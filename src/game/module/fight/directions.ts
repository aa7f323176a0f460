import type { Point } from '#platform/point';

const eighth = Math.PI / 4;
/** The map is seen at an angle, which flattens its diagonals. */
const slants: Readonly<Record<number, number>> = { 1: 0.1, 3: -0.3, 5: 0.3, 7: -0.1 };
const Whole = (n: number) => Math.floor(n + 0.5);

/** Angles are radians, 0 to the right, growing clockwise on the screen. */
export const Directions = {
  DirToRadian: (dir: number): number => (dir - 2) * eighth,
  DirToRadian45: (dir: number): number => (dir - 2) * eighth + (slants[dir] ?? 0),

  /** In the scene, where y grows upward. */
  GetTargetPointGL: ({ x, y }: Point, radian: number, distance: number): Point => ({
    x: Whole(x + distance * Math.cos(radian)),
    y: Whole(y - distance * Math.sin(radian)),
  }),

  /** On the map, in pixels or cells. */
  GetTargetPoint: ({ x, y }: Point, radian: number, distance: number): Point => ({
    x: Whole(x + distance * Math.cos(radian)),
    y: Whole(y + distance * Math.sin(radian)),
  }),

  PosToRadian: (a: Point, b: Point): number => Math.atan2(b.y - a.y, b.x - a.x),

  RadianToDir(radian: number): number {
    const dir = Whole(radian / eighth + 2);
    return dir < 0 ? dir + 8 : dir;
  },

  PosToDir: (a: Point, b: Point): number => Directions.RadianToDir(Directions.PosToRadian(a, b)),
  RadianToAngle: (radian: number): number => (radian * 180) / Math.PI,
  AngleToRadian: (angle: number): number => (angle * Math.PI) / 180,
};
