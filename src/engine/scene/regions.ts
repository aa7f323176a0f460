/**
 * Numbers the connected areas of walkable cells from 2 on. Blocked cells get 0. Cells that only touch at a corner
 * aren't connected.
 */
export function NumberRegions(walkable: ArrayLike<number>, width: number): Int32Array {
  const cells = walkable.length;
  const regions = new Int32Array(cells);
  const open = new Int32Array(cells);
  let region = 1;
  let count = 0;
  const Join = (cell: number) => {
    if (!walkable[cell] || regions[cell]) return;
    regions[cell] = region;
    open[count++] = cell;
  };
  for (let first = 0; first < cells; first++) {
    if (!walkable[first] || regions[first]) continue;
    region++;
    Join(first);
    while (count) {
      const cell = open[--count];
      const column = cell % width;
      if (cell >= width) Join(cell - width);
      if (column < width - 1) Join(cell + 1);
      if (cell < cells - width) Join(cell + width);
      if (column > 0) Join(cell - 1);
    }
  }
  return regions;
}
