import type { Point } from '#platform/point';

/** Whether the straight line of cells between two is free, the first cell aside. */
function IsLineFree(from: Point, to: Point, canMove: (cell: Point) => boolean): boolean {
  let { x, y } = from;
  const { x: endX, y: endY } = to;
  const [across, along] = [Math.abs(endX - x), Math.abs(endY - y)];
  const [stepX, stepY] = [x < endX ? 1 : -1, y < endY ? 1 : -1];
  let slack = across - along;
  while (x !== endX || y !== endY) {
    const doubled = 2 * slack;
    if (doubled > -along) {
      slack -= along;
      x += stepX;
    }
    if (doubled < across) {
      slack += across;
      y += stepY;
    }
    if (!canMove({ x, y })) return false;
  }
  return true;
}

/** Keeps the first and the last cell, and of the others only the corners that stand in a straight line's way. */
export function SmoothPath(path: readonly Point[], canMove: (cell: Point) => boolean): Point[] {
  if (path.length < 3) return [...path];
  const kept = [path[0]];
  for (let i = 2; i < path.length; i++)
    if (!IsLineFree(kept[kept.length - 1], path[i], canMove)) kept.push(path[i - 1]);
  kept.push(path[path.length - 1]);
  return kept;
}
