/** Columns and rows, both ends included. */
export interface CellRect {
  minX: number;
  minY: number;
  maxX: number;
  maxY: number;
}

const across = [0, 1, 0, -1];
const down = [-1, 0, 1, 0];

/** Calls back for each chunk of the rectangle, in a clockwise spiral that begins with the given one. */
export function SnakeTras(
  column: number,
  row: number,
  rect: CellRect,
  call: (column: number, row: number) => void,
): void {
  const span = Math.max(rect.maxX - rect.minX, rect.maxY - rect.minY) + 2;
  const Visit = () => {
    if (column >= rect.minX && column <= rect.maxX && row >= rect.minY && row <= rect.maxY) call(column, row);
  };
  Visit();
  for (let leg = 0, steps = 0; steps < span * span; leg++)
    for (let i = 0; i <= leg >> 1 && steps < span * span; i++, steps++) {
      column += across[leg % 4];
      row += down[leg % 4];
      Visit();
    }
}
