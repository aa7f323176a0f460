import type { Q_map } from '../../src/game/data/bean/maps.ts';
import type { Point } from '../art/ink.ts';
import { cellSize, mapList, type PlaceName, places } from '../content/places.ts';
import type { Row } from './rows.ts';

export type CellPoint = readonly [x: number, y: number];

/** Converts a pixel of a painted map to a cell. */
export const pixelToCell = ([x, y]: Point): CellPoint => [Math.floor(x / cellSize), Math.floor(y / cellSize)];

/** The cell where a map's painting has an NPC or a monster. */
export function cellOfFigure(place: PlaceName, who: string): CellPoint {
  const figure = [...places[place].people, ...places[place].monsters].find((one) => one.who === who);
  if (!figure) throw new Error(`nobody called ${who} stands in ${place}`);
  return pixelToCell(figure.at);
}

/** Pixels from a map's left and right side. Nearer to it, buttons at the edge of the screen would hide a figure. */
export const minSidePx = 450;

/** How many cells a fight must be away from a map's sides, and from its upper and lower edge. */
const minCellsBeside = { boss: 12, others: 11 };
const minCellsAbove = 6;
/** On large maps, a boss leaves a quarter of the width on both sides, since such a fight moves about. */
const minBossShare = 0.25;

/**
 * True if a phone shows a figure in this cell away from its buttons. Near a map's edge the camera stops, and figures move
 * under the quest tracker, the joystick and the skills. Width and height are those of the map in cells.
 */
export const isAwayFromEdges = (
  { width, height }: { width: number; height: number },
  [x, y]: CellPoint,
  minBeside: number = minCellsBeside.others,
): boolean => Math.min(x, width - 1 - x) >= minBeside && Math.min(y, height - 1 - y) >= minCellsAbove;

/** True if a phone shows a fight in this cell away from its buttons. */
export function hasFightRoom(place: PlaceName, cell: CellPoint, isBoss: boolean): boolean {
  const [width, height] = [places[place].width, places[place].height].map((length) => Math.ceil(length / cellSize));
  const minBeside = isBoss ? Math.max(minCellsBeside.boss, Math.floor(width * minBossShare)) : minCellsBeside.others;
  return isAwayFromEdges({ width, height }, cell, minBeside);
}

/** Returns the first of these cells that has room for a fight against a boss. */
export const bossCellAmong = (place: PlaceName, cells: readonly CellPoint[]): CellPoint =>
  cells.find((cell) => hasFightRoom(place, cell, true)) ?? cells[0];

/** Where players arrive who come for a boss: at its side, so that neither hides the other, and out of its reach. */
export const besideBoss = ([x, y]: CellPoint): CellPoint => [x - 4, y];

export const arrivalCell = (place: PlaceName): CellPoint => pixelToCell(places[place].arrivalPoint);

const townId = mapList.village.id;

/** Columns for maps where the dead revive on the same map, at its arrival point. */
export function revivesOnSameMap(id: number, place: PlaceName): Row<typeof Q_map> {
  const [x, y] = arrivalCell(place);
  return { q_map_die: id, q_map_die_x: x, q_map_die_y: y };
}

/** Columns for maps where players can't attack each other. */
export const peaceful = { q_map_safe: 1, q_map_pk: 1, q_map_pkprotection: 1 } satisfies Row<typeof Q_map>;

/** A map on the ground of one of the drawn places: many maps share one. */
export function mapRow(
  id: number,
  place: PlaceName,
  name: string,
  otherColumns: Row<typeof Q_map> = {},
): Row<typeof Q_map> {
  const { width, height } = places[place];
  const [x, y] = arrivalCell('village');
  return {
    q_map_name: name,
    q_map_id: id,
    q_mapresid: mapList[place].id,
    q_map_width: width,
    q_map_height: height,
    q_map_min_level: 1,
    q_map_max_level: 999,
    q_map_sit: 1,
    q_map_jump: 1,
    q_map_ride: 1,
    q_map_die: townId,
    q_map_die_x: x,
    q_map_die_y: y,
    q_map_quit: townId,
    q_map_quit_x: x,
    q_map_quit_y: y,
    q_map_lines: 1,
    q_default_line: 1,
    q_max_online: 200,
    q_poll_num: 100,
    q_music: `${mapList[place].music}_15`,
    ...otherColumns,
  };
}
