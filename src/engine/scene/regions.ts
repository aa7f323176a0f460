/**
 * Numbers the connected areas of walkable cells from 2 on. Blocked cells get 0. Cells that only touch at a corner
 * aren't connected.
 */
export function NumberRegions(walkable: ArrayLike<number>, width: number): Int32Array {
  const cells = walkable.length;
  const regions = new Int32Array(cells);
  const openCells = new Int32Array(cells);
  let region = 1;
  let count = 0;
  const AddToRegion = (cell: number) => {
    if (!walkable[cell] || regions[cell]) return;
    regions[cell] = region;
    openCells[count++] = cell;
  };
  for (let first = 0; first < cells; first++) {
    if (!walkable[first] || regions[first]) continue;
    region++;
    AddToRegion(first);
    while (count) {
      const cell = openCells[--count];
      const column = cell % width;
      if (cell >= width) AddToRegion(cell - width);
      if (column < width - 1) AddToRegion(cell + 1);
      if (cell < cells - width) AddToRegion(cell + width);
      if (column > 0) AddToRegion(cell - 1);
    }
  }
  return regions;
}
