import { NumberRegions } from '../../src/engine/scene/regions.ts';
import type { MapGrid } from '../content/places.ts';
import { isOpenCell } from './maps.ts';
import { rng } from './rng.ts';

export type Cell = readonly [column: number, row: number];

/** Columns and rows to the neighbouring cell, by direction. */
export const columnOffsets = [0, 1, 1, 1, 0, -1, -1, -1];
export const rowOffsets = [-1, -1, 0, 1, 1, 1, 0, -1];

export const neighbourCell = ([column, row]: Cell, dir: number): Cell => [
  column + columnOffsets[dir],
  row + rowOffsets[dir],
];
/** In cells. Called all the time, and `Math.hypot` is ten times as slow. */
export const cellDistance = (a: Cell, b: Cell): number => Math.sqrt((a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2);

/** True for open cells outside of safe zones, where monsters may go. */
export const isOpenToMonsters = (grid: MapGrid, [column, row]: Cell): boolean =>
  isOpenCell(grid, column, row) && !grid.safe[row * grid.width + column];

const regionCache = new WeakMap<MapGrid, Int32Array>();

/** True if a path leads from one open cell to the other, however long. */
export function isConnected(grid: MapGrid, [x, y]: Cell, [column, row]: Cell): boolean {
  const regions = regionCache.get(grid) ?? NumberRegions(grid.walkable, grid.width);
  regionCache.set(grid, regions);
  return isOpenCell(grid, column, row) && regions[row * grid.width + column] === regions[y * grid.width + x];
}

/** A random open cell near another one. */
export function openCellNear({ grid }: { grid: MapGrid }, [x, y]: Cell, reachCells = 3): Cell {
  for (let tries = 0; tries < 20; tries++) {
    const randomOffset = () => Math.round((rng.random() * 2 - 1) * reachCells);
    const at: Cell = [x + randomOffset(), y + randomOffset()];
    if (isOpenCell(grid, ...at)) return at;
  }
  return [x, y];
}

/** How many cells around its goal a flow field covers. */
export const fieldReachCells = 22;
const fieldWidth = 2 * fieldReachCells + 1;
const unreached = 0xffff;

/** Shared by all searches: they run one after the other. */
const queue = new Uint16Array(fieldWidth * fieldWidth);

/** A flow field: the paths to a goal from all cells around it, by one breadth-first search for all who go there. */
export class FlowField {
  private readonly stepsLeft = new Uint16Array(fieldWidth * fieldWidth).fill(unreached);

  constructor(
    { width: columns, height: rows, walkable }: MapGrid,
    readonly goal: Cell,
    start?: Cell,
  ) {
    const { stepsLeft } = this;
    const [firstColumn, firstRow] = [goal[0] - fieldReachCells, goal[1] - fieldReachCells];
    queue[0] = fieldReachCells * fieldWidth + fieldReachCells;
    stepsLeft[queue[0]] = 0;
    const lastCell = start ? (start[1] - firstRow) * fieldWidth + start[0] - firstColumn : -1;
    for (let i = 0, queuedCount = 1; i < queuedCount && queue[i] !== lastCell; i++) {
      const cell = queue[i];
      for (let dir = 0; dir < 8; dir += 2) {
        const x = (cell % fieldWidth) + columnOffsets[dir];
        const y = Math.floor(cell / fieldWidth) + rowOffsets[dir];
        const next = y * fieldWidth + x;
        if (x < 0 || y < 0 || x >= fieldWidth || y >= fieldWidth || stepsLeft[next] !== unreached) continue;
        const [column, row] = [firstColumn + x, firstRow + y];
        if (column < 0 || row < 0 || column >= columns || row >= rows || !walkable[row * columns + column]) continue;
        stepsLeft[next] = stepsLeft[cell] + 1;
        queue[queuedCount++] = next;
      }
    }
  }

  /** The path of a single walker. The search ends at the start. */
  static pathBetween(grid: MapGrid, start: Cell, goal: Cell, isNearEnough?: (cell: Cell) => boolean): number[] {
    return new FlowField(grid, goal, start).pathFrom(start, isNearEnough);
  }

  private stepsLeftFrom([column, row]: Cell): number {
    const [x, y] = [column - this.goal[0] + fieldReachCells, row - this.goal[1] + fieldReachCells];
    return x < 0 || y < 0 || x >= fieldWidth || y >= fieldWidth ? unreached : this.stepsLeft[y * fieldWidth + x];
  }

  hasPathFrom(cell: Cell): boolean {
    return this.stepsLeftFrom(cell) !== unreached;
  }

  /**
   * The steps from a cell to the goal, or until `isNearEnough` says that it is near enough. Empty if there is no path.
   */
  pathFrom(cell: Cell, isNearEnough: (cell: Cell) => boolean = () => false): number[] {
    const directions: number[] = [];
    let left = this.stepsLeftFrom(cell);
    while (left !== unreached && left > 0 && !isNearEnough(cell)) {
      const dir = this.nextDirection(cell, left);
      directions.push(dir);
      cell = neighbourCell(cell, dir);
      left = this.stepsLeftFrom(cell);
    }
    return directions;
  }

  /** The next step: diagonal if both cells beside it are open, else straight. */
  private nextDirection([column, row]: Cell, left: number): number {
    const leftAt = (x: number, y: number) => this.stepsLeftFrom([column + x, row + y]);
    for (let dir = 1; dir < 8; dir += 2) {
      const [x, y] = [columnOffsets[dir], rowOffsets[dir]];
      if (leftAt(x, y) === left - 2 && leftAt(x, 0) < left && leftAt(0, y) < left) return dir;
    }
    for (let dir = 0; dir < 8; dir += 2) if (leftAt(columnOffsets[dir], rowOffsets[dir]) === left - 1) return dir;
    throw new Error('a trail that breaks off');
  }
}
