import type { MapGrid } from '../content/places.ts';
import { isOpenCell } from './maps.ts';

export type Cell = readonly [column: number, row: number];

/** Columns and rows to the neighbouring cell, by direction. */
export const across = [0, 1, 1, 1, 0, -1, -1, -1];
export const down = [-1, -1, 0, 1, 1, 1, 0, -1];

export const beside = ([column, row]: Cell, dir: number): Cell => [column + across[dir], row + down[dir]];
/** In cells. Called all the time, and `Math.hypot` is ten times as slow. */
export const cellDistance = (a: Cell, b: Cell): number => Math.sqrt((a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2);

/** True for open cells outside of safe zones, where monsters may go. */
export const isHuntingGround = (grid: MapGrid, [column, row]: Cell): boolean =>
  isOpenCell(grid, column, row) && !grid.safe[row * grid.width + column];

/** A random open cell near another one. */
export function openCellNear({ grid }: { grid: MapGrid }, [x, y]: Cell, reach = 3): Cell {
  for (let tries = 0; tries < 20; tries++) {
    const aside = () => Math.round((Math.random() * 2 - 1) * reach);
    const at: Cell = [x + aside(), y + aside()];
    if (isOpenCell(grid, ...at)) return at;
  }
  return [x, y];
}

/** How many cells around its goal a trail covers. */
export const trailReach = 22;
const width = 2 * trailReach + 1;
const unknown = 0xffff;

/** Shared by all searches: they run one after the other. */
const queue = new Uint16Array(width * width);

/** The paths to a goal from all cells around it: one breadth-first search for everybody who goes there. */
export class Trail {
  private readonly stepsLeft = new Uint16Array(width * width).fill(unknown);

  constructor(
    { width: columns, height: rows, walkable }: MapGrid,
    readonly goal: Cell,
    start?: Cell,
  ) {
    const { stepsLeft } = this;
    const [firstColumn, firstRow] = [goal[0] - trailReach, goal[1] - trailReach];
    queue[0] = trailReach * width + trailReach;
    stepsLeft[queue[0]] = 0;
    const last = start ? (start[1] - firstRow) * width + start[0] - firstColumn : -1;
    for (let i = 0, known = 1; i < known && queue[i] !== last; i++) {
      const cell = queue[i];
      for (let dir = 0; dir < 8; dir += 2) {
        const x = (cell % width) + across[dir];
        const y = Math.floor(cell / width) + down[dir];
        const next = y * width + x;
        if (x < 0 || y < 0 || x >= width || y >= width || stepsLeft[next] !== unknown) continue;
        const [column, row] = [firstColumn + x, firstRow + y];
        if (column < 0 || row < 0 || column >= columns || row >= rows || !walkable[row * columns + column]) continue;
        stepsLeft[next] = stepsLeft[cell] + 1;
        queue[known++] = next;
      }
    }
  }

  /** The path of a single walker. The search ends at the start. */
  static between(grid: MapGrid, start: Cell, goal: Cell, isThere?: (cell: Cell) => boolean): number[] {
    return new Trail(grid, goal, start).from(start, isThere);
  }

  private leftFrom([column, row]: Cell): number {
    const [x, y] = [column - this.goal[0] + trailReach, row - this.goal[1] + trailReach];
    return x < 0 || y < 0 || x >= width || y >= width ? unknown : this.stepsLeft[y * width + x];
  }

  /** The steps from a cell to the goal, or until `isThere` says that it is near enough. Empty if there is no path. */
  from(cell: Cell, isThere: (cell: Cell) => boolean = () => false): number[] {
    const way: number[] = [];
    let left = this.leftFrom(cell);
    while (left !== unknown && left > 0 && !isThere(cell)) {
      const dir = this.next(cell, left);
      way.push(dir);
      cell = beside(cell, dir);
      left = this.leftFrom(cell);
    }
    return way;
  }

  /** The next step: diagonal if both cells beside it are open, else straight. */
  private next([column, row]: Cell, left: number): number {
    const leftAt = (x: number, y: number) => this.leftFrom([column + x, row + y]);
    for (let dir = 1; dir < 8; dir += 2) {
      const [x, y] = [across[dir], down[dir]];
      if (leftAt(x, y) === left - 2 && leftAt(x, 0) < left && leftAt(0, y) < left) return dir;
    }
    for (let dir = 0; dir < 8; dir += 2) if (leftAt(across[dir], down[dir]) === left - 1) return dir;
    throw new Error('a trail that breaks off');
  }
}
