/** The eight directions, clockwise from up on the map. */
export const MDirection = {
  NONE: -1,
  UP: 0,
  RIGHT_UP: 1,
  RIGHT: 2,
  RIGHT_DOWN: 3,
  DOWN: 4,
  LEFT_DOWN: 5,
  LEFT: 6,
  LEFT_UP: 7,
  NUM: 8,

  /** Offset in the scene to the place behind a rider, by the rider's direction. */
  HORSE_DIS: [
    { x: 0, y: -230 },
    { x: -250, y: -250 },
    { x: -230, y: 0 },
    { x: -250, y: 250 },
    { x: 0, y: 230 },
    { x: 250, y: 250 },
    { x: 230, y: 0 },
    { x: 250, y: -250 },
  ],

  IsValid: (dir?: number | null): boolean => dir != null && dir >= 0 && dir < MDirection.NUM,

  GetObDir: (dir: number): number => (dir + 4) % 8,

  /** Turned by `off` steps, clockwise. */
  GetOffDir: (dir: number, off: number): number =>
    dir === MDirection.NONE ? MDirection.NONE : (dir + (off % 8) + 8) % 8,

  /** Returns the direction on the map from the start to the end point, by the signs of the differences alone. */
  GetDir(sx: number, sy: number, ex: number, ey: number): number {
    if (ex === sx) {
      if (ey === sy) return MDirection.NONE;
      return ey < sy ? MDirection.UP : MDirection.DOWN;
    }
    if (ex > sx) return ey < sy ? MDirection.RIGHT_UP : ey > sy ? MDirection.RIGHT_DOWN : MDirection.RIGHT;
    return ey < sy ? MDirection.LEFT_UP : ey > sy ? MDirection.LEFT_DOWN : MDirection.LEFT;
  },
};
