import type { MapGrid } from '../content/places.ts';
import { isOpen } from './maps.ts';

/** Steps to the neighbouring cells, by direction. */
export const across = [0, 1, 1, 1, 0, -1, -1, -1];
export const down = [-1, -1, 0, 1, 1, 1, 0, -1];

/** Monsters keep out of the players' refuges. */
export const isHunting = (grid: MapGrid, column: number, line: number): boolean =>
  isOpen(grid, column, line) && !grid.safe[line * grid.width + column];

/** How far around its goal a trail is known. */
export const trailReach = 22;
const width = 2 * trailReach + 1;
const unknown = 0xffff;

/** The way to one cell from everywhere around it: made once, however many follow it. */
export class Trail {
  private readonly steps = new Uint16Array(width * width).fill(unknown);

  constructor(
    private readonly grid: MapGrid,
    readonly column: number,
    readonly line: number,
  ) {
    const queue = new Uint16Array(width * width);
    const middle = trailReach * width + trailReach;
    queue[0] = middle;
    this.steps[middle] = 0;
    let known = 1;
    for (let i = 0; i < known; i++) {
      const cell = queue[i];
      const [x, y] = [cell % width, Math.floor(cell / width)];
      for (let dir = 0; dir < 8; dir += 2) {
        const [column, line] = [x + across[dir], y + down[dir]];
        const next = line * width + column;
        const isInside = column >= 0 && line >= 0 && column < width && line < width;
        if (!isInside || this.steps[next] !== unknown || !this.isOpen(column, line)) continue;
        this.steps[next] = this.steps[cell] + 1;
        queue[known++] = next;
      }
    }
  }

  private isOpen(x: number, y: number): boolean {
    return isHunting(this.grid, this.column + x - trailReach, this.line + y - trailReach);
  }

  private left(column: number, line: number): number {
    const [x, y] = [column - this.column + trailReach, line - this.line + trailReach];
    return x < 0 || y < 0 || x >= width || y >= width ? unknown : this.steps[y * width + x];
  }

  /** The steps from a cell until somebody says that it is near enough; none when no way is known. */
  from(column: number, line: number, isThere: (column: number, line: number) => boolean): number[] {
    const way: number[] = [];
    let left = this.left(column, line);
    while (left !== unknown && left > 0 && !isThere(column, line)) {
      const dir = this.next(column, line, left);
      if (dir < 0) break;
      way.push(dir);
      column += across[dir];
      line += down[dir];
      left = this.left(column, line);
    }
    return way;
  }

  /** Aslant where nothing stands at the corner, else straight. */
  private next(column: number, line: number, left: number): number {
    for (let dir = 1; dir < 8; dir += 2) {
      const isNearer = this.left(column + across[dir], line + down[dir]) === left - 2;
      if (isNearer && this.left(column + across[dir], line) < left && this.left(column, line + down[dir]) < left)
        return dir;
    }
    for (let dir = 0; dir < 8; dir += 2) if (this.left(column + across[dir], line + down[dir]) === left - 1) return dir;
    return -1;
  }
}
