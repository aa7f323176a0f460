import type { Point } from '#platform/point';

/**
 * Visits the cells of a straight line, both ends included, while `visit` returns true. Returns true at its end. Without
 * an end, as when a table lacks the position, there is no line.
 */
export function VisitLineCells(from: Point, to: Point, visit: (x: number, y: number) => boolean): boolean {
  const dx = Math.abs(to.x - from.x);
  const dy = Math.abs(to.y - from.y);
  const stepX = to.x > from.x ? 1 : -1;
  const stepY = to.y > from.y ? 1 : -1;
  let { x, y } = from;
  let error = dx - dy;
  for (let left = Math.max(dx, dy); left >= 0 && visit(x, y); left--) {
    if (x === to.x && y === to.y) return true;
    const doubleError = 2 * error;
    if (doubleError > -dy) {
      error -= dy;
      x += stepX;
    }
    if (doubleError < dx) {
      error += dx;
      y += stepY;
    }
  }
  return false;
}
