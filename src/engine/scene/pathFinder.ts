import type { Point } from '#platform/point';

export type Cell = [x: number, y: number];

const blockedMark = 0x7fffffff;

/**
 * Finds the shortest paths over a grid, in steps to the four sides.
 *
 * Each cell has one number, the greatest of all for a blocked cell. A search gives its start a number above those of
 * all previous searches, and each further step one less. So a single comparison tells whether a cell is free and not
 * yet reached by as short a path, nothing has to be reset between searches, and the path is found by going from the end
 * to the next higher number each time.
 *
 * This is A*. A step toward the goal keeps the estimated length of the path, and any other adds two, so two stacks are
 * enough to keep the open cells in order.
 */
export class PathFinder {
  private readonly rowShift: number;
  private readonly marks: Int32Array;
  private highestMark = 0;
  private openCells: number[] = [];
  private laterCells: number[] = [];

  constructor(
    readonly width: number,
    readonly height: number,
    walkable: ArrayLike<number>,
  ) {
    // Rows as long as a power of two, with a wall around them: no bounds to check, and no division.
    this.rowShift = Math.ceil(Math.log2(width + 2));
    this.marks = new Int32Array((height + 2) << this.rowShift).fill(blockedMark);
    for (let y = 0; y < height; y++)
      for (let x = 0; x < width; x++) if (walkable[y * width + x]) this.marks[this.IndexOf(x, y)] = 0;
  }

  private IndexOf(x: number, y: number): number {
    return ((y + 1) << this.rowShift) + x + 1;
  }

  IsWalkable(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this.width && y < this.height && this.marks[this.IndexOf(x, y)] !== blockedMark;
  }

  /**
   * The path with both cells; empty if there is none. The start may be blocked, the end not. The path doesn't cross
   * `avoided` cells, but may begin or end there.
   */
  FindPath(startX: number, startY: number, endX: number, endY: number, avoided: readonly Point[] = []): Cell[] {
    if (startX === endX && startY === endY) return [[startX, startY]];
    if (!this.IsWalkable(endX, endY)) return [];
    const { marks } = this;
    const start = this.IndexOf(startX, startY);
    const end = this.IndexOf(endX, endY);
    const startMark = this.ReserveMarks();
    const changedCells = [start, ...avoided.map(({ x, y }) => this.IndexOf(x, y)).filter((cell) => cell !== end)];
    const oldMarks = changedCells.map((cell) => marks[cell]);
    for (const cell of changedCells) marks[cell] = blockedMark;
    marks[start] = startMark;
    const path = this.Search(start, end) ? this.TracePath(end, startMark) : [];
    changedCells.forEach((cell, i) => {
      marks[cell] = oldMarks[i];
    });
    return path;
  }

  /** Returns the start's mark for the next search, above those of all previous searches. */
  private ReserveMarks(): number {
    const maxPathCells = this.width * this.height + 1;
    if (this.highestMark + maxPathCells >= blockedMark) {
      this.highestMark = 0;
      for (let i = 0; i < this.marks.length; i++) if (this.marks[i] !== blockedMark) this.marks[i] = 0;
    }
    this.highestMark += maxPathCells;
    return this.highestMark;
  }

  private Search(start: number, end: number): boolean {
    const { marks, rowShift } = this;
    const rowLength = 1 << rowShift;
    const columnMask = rowLength - 1;
    const endColumn = end & columnMask;
    const endRow = end >> rowShift;
    let { openCells, laterCells } = this;
    let count = 1;
    let laterCount = 0;
    openCells[0] = start;
    for (;;) {
      if (!count) {
        if (!laterCount) return false;
        [openCells, laterCells] = [laterCells, openCells];
        count = laterCount;
        laterCount = 0;
      }
      const cell = openCells[--count];
      if (cell === end) return true;
      const mark = marks[cell] - 1;
      const column = cell & columnMask;
      const row = cell >> rowShift;
      // The cell that was pushed last is taken first. The order of the axes alternates, to keep paths near the straight
      // line.
      for (let i = 0, isAcross = ((column ^ row) & 1) === 0; i < 2; i++, isAcross = !isAcross) {
        const step = isAcross ? 1 : rowLength;
        const toGoal = isAcross ? endColumn - column : endRow - row;
        const next = cell + step;
        if (marks[next] < mark) {
          marks[next] = mark;
          if (toGoal > 0) openCells[count++] = next;
          else laterCells[laterCount++] = next;
        }
        const previous = cell - step;
        if (marks[previous] < mark) {
          marks[previous] = mark;
          if (toGoal < 0) openCells[count++] = previous;
          else laterCells[laterCount++] = previous;
        }
      }
    }
  }

  private TracePath(end: number, startMark: number): Cell[] {
    const { marks, rowShift } = this;
    const rowLength = 1 << rowShift;
    const steps = startMark - marks[end];
    const path: Cell[] = new Array(steps + 1);
    for (let cell = end, i = steps; ; i--) {
      path[i] = [(cell & (rowLength - 1)) - 1, (cell >> rowShift) - 1];
      if (i === 0) return path;
      const nextMark = marks[cell] + 1;
      const isAcross = (i & 1) === 0;
      const a = isAcross ? 1 : rowLength;
      const b = isAcross ? rowLength : 1;
      cell =
        marks[cell + a] === nextMark
          ? cell + a
          : marks[cell - a] === nextMark
            ? cell - a
            : marks[cell + b] === nextMark
              ? cell + b
              : cell - b;
    }
  }
}
