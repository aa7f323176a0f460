export type Cell = [x: number, y: number];

const wall = 0x7fffffff;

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
  private readonly shift: number;
  private readonly marks: Int32Array;
  private highest = 0;
  private open: number[] = [];
  private later: number[] = [];

  constructor(
    readonly width: number,
    readonly height: number,
    walkable: ArrayLike<number>,
  ) {
    // Rows as long as a power of two, with a wall around them: no bounds to check, and no division.
    this.shift = Math.ceil(Math.log2(width + 2));
    this.marks = new Int32Array((height + 2) << this.shift).fill(wall);
    for (let y = 0; y < height; y++)
      for (let x = 0; x < width; x++) if (walkable[y * width + x]) this.marks[this.At(x, y)] = 0;
  }

  private At(x: number, y: number): number {
    return ((y + 1) << this.shift) + x + 1;
  }

  IsWalkable(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this.width && y < this.height && this.marks[this.At(x, y)] !== wall;
  }

  /** The path with both cells; empty if there is none. The start may be blocked, the end not. */
  Find(startX: number, startY: number, endX: number, endY: number): Cell[] {
    if (startX === endX && startY === endY) return [[startX, startY]];
    if (!this.IsWalkable(endX, endY)) return [];
    const { marks } = this;
    const start = this.At(startX, startY);
    const end = this.At(endX, endY);
    const first = this.NextMark();
    const before = marks[start];
    marks[start] = first;
    const path = this.Search(start, end) ? this.TracePath(end, first) : [];
    if (before === wall) marks[start] = wall;
    return path;
  }

  private NextMark(): number {
    const longest = this.width * this.height + 1;
    if (this.highest + longest >= wall) {
      this.highest = 0;
      for (let i = 0; i < this.marks.length; i++) if (this.marks[i] !== wall) this.marks[i] = 0;
    }
    this.highest += longest;
    return this.highest;
  }

  private Search(start: number, end: number): boolean {
    const { marks, shift } = this;
    const row = 1 << shift;
    const columns = row - 1;
    const endColumn = end & columns;
    const endRow = end >> shift;
    let { open, later } = this;
    let count = 1;
    let laterCount = 0;
    open[0] = start;
    for (;;) {
      if (!count) {
        if (!laterCount) return false;
        [open, later] = [later, open];
        count = laterCount;
        laterCount = 0;
      }
      const cell = open[--count];
      if (cell === end) return true;
      const mark = marks[cell] - 1;
      const column = cell & columns;
      const line = cell >> shift;
      // The cell that was pushed last is taken first. The order of the axes alternates, to keep paths near the straight
      // line.
      for (let i = 0, isAcross = ((column ^ line) & 1) === 0; i < 2; i++, isAcross = !isAcross) {
        const step = isAcross ? 1 : row;
        const toGoal = isAcross ? endColumn - column : endRow - line;
        const up = cell + step;
        if (marks[up] < mark) {
          marks[up] = mark;
          if (toGoal > 0) open[count++] = up;
          else later[laterCount++] = up;
        }
        const down = cell - step;
        if (marks[down] < mark) {
          marks[down] = mark;
          if (toGoal < 0) open[count++] = down;
          else later[laterCount++] = down;
        }
      }
    }
  }

  private TracePath(end: number, first: number): Cell[] {
    const { marks, shift } = this;
    const row = 1 << shift;
    const steps = first - marks[end];
    const path: Cell[] = new Array(steps + 1);
    for (let cell = end, i = steps; ; i--) {
      path[i] = [(cell & (row - 1)) - 1, (cell >> shift) - 1];
      if (i === 0) return path;
      const next = marks[cell] + 1;
      const isAcross = (i & 1) === 0;
      const a = isAcross ? 1 : row;
      const b = isAcross ? row : 1;
      cell =
        marks[cell + a] === next
          ? cell + a
          : marks[cell - a] === next
            ? cell - a
            : marks[cell + b] === next
              ? cell + b
              : cell - b;
    }
  }
}
