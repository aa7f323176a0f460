import { Cell, cellSize } from '../art/ground/grid.ts';
import { layOut } from '../art/ground/layout.ts';
import { chunkSize } from '../art/ground/paint.ts';
import type { Place } from '../art/ground/place.ts';
import { type LandName, places } from '../art/ground/places.ts';

export type PlaceName = keyof typeof places;

/** The picture, the grid and the table rows all follow from these lists. */
interface Listed {
  id: number;
  name: string;
  music: number;
}

/**
 * Where one travels. To the client 1002 and 1003 are an event's own maps, and 1004 is the one of a client without a
 * server.
 */
export const lands = {
  village: { id: 1001, name: '听雨镇', music: 100 },
  bamboo: { id: 1005, name: '翠微竹海', music: 101 },
  snow: { id: 1006, name: '寒山雪径', music: 102 },
  court: { id: 2001, name: '揽月擂台', music: 106 },
  harbour: { id: 1007, name: '碧波港', music: 100 },
  desert: { id: 1008, name: '驼铃城', music: 101 },
  redrock: { id: 1009, name: '恶人谷', music: 106 },
  forge: { id: 1010, name: '铸剑谷', music: 102 },
  imperial: { id: 1011, name: '皇城', music: 106 },
} as const satisfies Record<LandName, Listed>;

/** Where one is let in: by a guild, for a duel, to climb. */
export const halls = {
  platform: { id: 2002, name: '论剑台', music: 106 },
  guild: { id: 2003, name: '帮派山庄', music: 100 },
  tower1: { id: 2011, name: '九层塔·焚香', music: 106 },
  tower2: { id: 2012, name: '九层塔·藏卷', music: 106 },
  tower3: { id: 2013, name: '九层塔·悬剑', music: 106 },
  tower4: { id: 2014, name: '九层塔·鸣鼓', music: 106 },
  tower5: { id: 2015, name: '九层塔·落梅', music: 106 },
  tower6: { id: 2016, name: '九层塔·碎玉', music: 106 },
  tower7: { id: 2017, name: '九层塔·醉酒', music: 106 },
  tower8: { id: 2018, name: '九层塔·长夜', music: 106 },
  tower9: { id: 2019, name: '九层塔·凌霄', music: 106 },
} as const satisfies Record<Exclude<PlaceName, LandName>, Listed>;

export const mapList = { ...lands, ...halls };

/** Across, in points: as it is seen at the main screen's corner, and on the map of the world. */
export const roundMap = 132;
/** The atlas with a ground's small round map, "map.png". */
export const roundMapOf = (id: number): string => `other/ditu${id}`;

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

/** The squares that a map's picture is cut into, from its middle outward: there one arrives. */
export function chunksOf(name: PlaceName): [column: number, row: number][] {
  const { width, height } = places[name];
  const away = ([column, row]: readonly [number, number]) =>
    Math.hypot((column + 0.5) * chunkSize - width / 2, (row + 0.5) * chunkSize - height / 2);
  return Array.from({ length: Math.ceil(height / chunkSize) }, (_, row) =>
    Array.from({ length: Math.ceil(width / chunkSize) }, (_, column): [number, number] => [column, row]),
  )
    .flat()
    .sort((a, b) => away(a) - away(b));
}

export { cellSize, type LandName, places };
