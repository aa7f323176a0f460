/** Columns and rows, both ends included. */
export interface CellRect {
  minX: number;
  minY: number;
  maxX: number;
  maxY: number;
}

const columnSteps = [0, 1, 0, -1];
const rowSteps = [-1, 0, 1, 0];

/** Calls back for each chunk of the rectangle, in a clockwise spiral that begins with the given one. */
export function SnakeTras(
  column: number,
  row: number,
  rect: CellRect,
  visit: (column: number, row: number) => void,
): void {
  const span = Math.max(rect.maxX - rect.minX, rect.maxY - rect.minY) + 2;
  const VisitIfInside = () => {
    if (column >= rect.minX && column <= rect.maxX && row >= rect.minY && row <= rect.maxY) visit(column, row);
  };
  VisitIfInside();
  for (let leg = 0, steps = 0; steps < span * span; leg++)
    for (let i = 0; i <= leg >> 1 && steps < span * span; i++, steps++) {
      column += columnSteps[leg % 4];
      row += rowSteps[leg % 4];
      VisitIfInside();
    }
}
