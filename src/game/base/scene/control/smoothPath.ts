import { VisitLineCells } from '#engine/scene/cellLine';
import type { Point } from '#platform/point';

/**
 * Returns true if a figure can go in a straight line between two cells. The first one isn't checked, since the figure
 * is on it already.
 */
const IsLineFree = (from: Point, to: Point, canMove: (cell: Point) => boolean) =>
  VisitLineCells(from, to, (x, y) => (x === from.x && y === from.y) || canMove({ x, y }));

/** Keeps the first and the last cell, and of the others only the corners where a straight line would be blocked. */
export function SmoothPath(path: readonly Point[], canMove: (cell: Point) => boolean): Point[] {
  if (path.length < 3) return [...path];
  const corners = [path[0]];
  for (let i = 2; i < path.length; i++)
    if (!IsLineFree(corners[corners.length - 1], path[i], canMove)) corners.push(path[i - 1]);
  corners.push(path[path.length - 1]);
  return corners;
}
