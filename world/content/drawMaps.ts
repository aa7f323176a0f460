import { deflateSync } from 'node:zlib';
import { BinStream } from '../../src/engine/net/binStream.ts';
import { Cell } from '../art/ground/grid.ts';
import { layOut } from '../art/ground/layout.ts';
import { paintChunk, thumbnail } from '../art/ground/paint.ts';
import type { Place } from '../art/ground/place.ts';
import { sheet } from '../art/ink.ts';
import { drawRound } from '../art/screen/minimap.ts';
import { type Files, jpg } from './files.ts';
import { sheetOf } from './packing.ts';

function bits(cells: Uint8Array, isSet: (cell: number) => boolean): Uint8Array {
  const plane = new Uint8Array(Math.ceil(cells.length / 8));
  cells.forEach((cell, i) => {
    if (isSet(cell)) plane[i >> 3] |= 128 >> (i & 7);
  });
  return plane;
}

const taggedTail = 20141228;

/** The grid file: a bit a cell for each question, and a byte for the water. */
export function grid(place: Place, id: number): Files {
  const { cells, columns, rows } = layOut(place).grid;
  const isWater = (x: number, y: number) =>
    x >= 0 && y >= 0 && x < columns && y < rows && (cells[y * columns + x] & Cell.water) !== 0;
  /** Water that one can stand in lies along the bank. */
  const isShallow = (i: number) => {
    const [x, y] = [i % columns, Math.floor(i / columns)];
    return isWater(x - 1, y) || isWater(x + 1, y) || isWater(x, y - 1) || isWater(x, y + 1);
  };
  const water = cells.map((cell, i) => (cell & Cell.water ? 1 : !(cell & Cell.blocked) && isShallow(i) ? 2 : 0));
  const stream = new BinStream();
  stream.WriteInt(taggedTail);
  stream.WriteInt(id);
  for (const plane of [
    bits(cells, (cell) => !(cell & Cell.blocked)),
    bits(cells, (cell) => !!(cell & Cell.cover)),
    bits(cells, (cell) => !!(cell & Cell.safe)),
    bits(cells, () => true),
    water,
  ]) {
    stream.WriteInt(plane.length);
    stream.WriteBytes(plane);
  }
  return { grid: deflateSync(stream.Bytes()) };
}

export const chunk = (place: Place, column: number, row: number): Files => ({
  chunk: jpg(paintChunk(place, column, row)),
});

/** The whole place made small, and the round piece of it that one sees beside one's own. */
export function small(place: Place, across: number): Files {
  const whole = thumbnail(place, 512);
  const { canvas, ctx } = sheet(across, across);
  drawRound(ctx, across, whole, place);
  return { small: jpg(whole, 85), ...sheetOf([{ name: 'map.png', canvas }]) };
}
