import { deflateSync } from 'node:zlib';
import { BinStream } from '../../src/engine/net/binStream.ts';
import { Cell } from '../art/ground/grid.ts';
import type { Place } from '../art/ground/place.ts';
import type { Files } from './files.ts';
import { mapCells } from './mapCells.ts';

function bitPlane(cells: Uint8Array, isSet: (cell: number) => boolean): Uint8Array {
  const plane = new Uint8Array(Math.ceil(cells.length / 8));
  cells.forEach((cell, i) => {
    if (isSet(cell)) plane[i >> 3] |= 128 >> (i & 7);
  });
  return plane;
}

const formatVersion = 20141228;

/** Writes the grid file: one bit per cell for each property, and one byte per cell for water. */
export function gridFile(place: Place, id: number): Files {
  const { cells, columns, rows } = mapCells(place);
  const isWater = (x: number, y: number) =>
    x >= 0 && y >= 0 && x < columns && y < rows && (cells[y * columns + x] & Cell.water) !== 0;
  /** Water beside the bank is shallow: players can stand in it. */
  const isShallow = (i: number) => {
    const [x, y] = [i % columns, Math.floor(i / columns)];
    return isWater(x - 1, y) || isWater(x + 1, y) || isWater(x, y - 1) || isWater(x, y + 1);
  };
  const water = cells.map((cell, i) => (cell & Cell.water ? 1 : !(cell & Cell.blocked) && isShallow(i) ? 2 : 0));
  const stream = new BinStream();
  stream.WriteInt(formatVersion);
  stream.WriteInt(id);
  for (const plane of [
    bitPlane(cells, (cell) => !(cell & Cell.blocked)),
    bitPlane(cells, (cell) => !!(cell & Cell.cover)),
    bitPlane(cells, (cell) => !!(cell & Cell.safe)),
    bitPlane(cells, () => true),
    water,
  ]) {
    stream.WriteInt(plane.length);
    stream.WriteBytes(plane);
  }
  return { grid: deflateSync(stream.Bytes()) };
}
