import { Cell, cellSize } from '../art/ground/grid.ts';
import { layOut } from '../art/ground/layout.ts';
import { chunkSize } from '../art/ground/paint.ts';
import type { Place } from '../art/ground/place.ts';
import { places } from '../art/ground/places.ts';

export type PlaceName = keyof typeof places;

/**
 * The maps' numbers, names and kinds: the picture, the grid and the table rows all follow from this list.
 * To the client 1002 and 1003 are an event's own maps, and 1004 is the one of a client without a server.
 */
export const mapList = {
  village: { id: 1001, name: '听雨镇', dungeon: false, music: 100 },
  bamboo: { id: 1005, name: '翠微竹海', dungeon: false, music: 101 },
  snow: { id: 1006, name: '寒山雪径', dungeon: false, music: 102 },
  court: { id: 2001, name: '揽月擂台', dungeon: true, music: 106 },
  harbour: { id: 1007, name: '碧波港', dungeon: false, music: 100 },
  desert: { id: 1008, name: '驼铃城', dungeon: false, music: 101 },
  redrock: { id: 1009, name: '恶人谷', dungeon: false, music: 106 },
  forge: { id: 1010, name: '铸剑谷', dungeon: false, music: 102 },
  imperial: { id: 1011, name: '皇城', dungeon: false, music: 106 },
} as const satisfies Record<PlaceName, { id: number; name: string; dungeon: boolean; music: number }>;

export const placeOf = (id: number): [PlaceName, Place] | undefined =>
  (Object.keys(mapList) as PlaceName[])
    .filter((name) => mapList[name].id === id)
    .map((name): [PlaceName, Place] => [name, places[name]])[0];

export interface MapGrid {
  width: number;
  height: number;
  walkable: Uint8Array;
  safe: Uint8Array;
  /** Under a crown or a roof, where one is hard to see. */
  covered: Uint8Array;
}

const grids = new Map<number, MapGrid>();

/** Where one can walk on a map, for the server that follows its players. */
export function mapGrid(id: number): MapGrid {
  const known = grids.get(id);
  if (known) return known;
  const place = placeOf(id);
  if (!place) throw new Error(`there is no map ${id}`);
  const { columns, rows, cells } = layOut(place[1]).grid;
  const grid = {
    width: columns,
    height: rows,
    walkable: cells.map((cell) => (cell & Cell.blocked ? 0 : 1)),
    safe: cells.map((cell) => (cell & Cell.safe ? 1 : 0)),
    covered: cells.map((cell) => (cell & Cell.cover ? 1 : 0)),
  };
  grids.set(id, grid);
  return grid;
}

/** The squares that a map's picture is cut into. */
export function chunksOf(name: PlaceName): [column: number, row: number][] {
  const { width, height } = places[name];
  return Array.from({ length: Math.ceil(height / chunkSize) }, (_, row) =>
    Array.from({ length: Math.ceil(width / chunkSize) }, (_, column): [number, number] => [column, row]),
  ).flat();
}

export { cellSize, places };
