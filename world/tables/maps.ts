import { Q_map, Q_map_transfer, Q_minimapshow } from '../../src/game/data/bean/maps.ts';
import { Q_target } from '../../src/game/data/bean/npcs.ts';
import type { Point } from '../art/ink.ts';
import { featureMaps, type LandName, mapList, type PlaceName, places, travelMaps } from '../content/places.ts';
import { highestLevel } from './balance.ts';
import { toJson } from './cells.ts';
import { zoneType } from './dungeon.ts';
import { arrivalCell, type CellPoint, mapRow, minSidePx, peaceful, pixelToCell, revivesOnSameMap } from './ground.ts';
import { fieldMonstersOf, huntableMonsterAt } from './monsters.ts';
import { range, rows } from './rows.ts';

/** The levels that each land is meant for. */
const levelRanges: Record<LandName, readonly [from: number, to: number]> = {
  village: [1, 8],
  bamboo: [8, 20],
  snow: [20, 35],
  court: [35, 50],
  harbour: [45, 56],
  desert: [55, 66],
  redrock: [65, 77],
  forge: [76, 86],
  imperial: [85, 100],
};
const world = Object.keys(travelMaps) as LandName[];
const sheltered: readonly LandName[] = ['bamboo', 'snow'];

export const maps = rows(Q_map, [
  ...world.map((place) =>
    mapRow(mapList[place].id, place, mapList[place].name, {
      q_map_min_level: levelRanges[place][0],
      // Players can't fight each other in the first land, nor attack new players in the next two.
      ...(place === 'village' && peaceful),
      ...(sheltered.includes(place) && { q_map_pkprotection: 1 }),
    }),
  ),
  ...(Object.keys(featureMaps) as (keyof typeof featureMaps)[]).map((place) =>
    mapRow(featureMaps[place].id, place, featureMaps[place].name, {
      ...peaceful,
      q_map_zones: 1,
      // The guild's boss can kill players, who then revive here.
      ...(place === 'guild' && {
        q_mapzone_type: zoneType.guild,
        q_rose_resurrection: 8,
        ...revivesOnSameMap(featureMaps.guild.id, 'guild'),
      }),
    }),
  ),
  // The map for a client that runs without a server
  mapRow(1004, 'village', mapList.village.name, { q_map_safe: 1 }),
]);

/**
 * The cell where players arrive: some steps from the exit at the map's edge, so that they don't walk back through it.
 */
function arrivalBeside([x, y]: Point, { width, height }: { width: number; height: number }): CellPoint {
  const step = 200;
  const edge = 60;
  return pixelToCell([
    x < edge ? minSidePx : x > width - edge ? width - minSidePx : x,
    y < edge ? y + step : y > height - edge ? y - step : y,
  ]);
}

const exits = world.flatMap((from) =>
  places[from].transfers
    .map(({ to, at }, i, all) => {
      const goal = to as LandName;
      // If there are two exits between the same maps, the first leads to the first, the second to the second.
      const turn = all.slice(0, i).filter((other) => other.to === to).length;
      const back = places[goal].transfers.filter((other) => other.to === from);
      const gate = back[Math.min(turn, back.length - 1)];
      return {
        from,
        to: goal,
        at: pixelToCell(at),
        landing: gate ? arrivalBeside(gate.at, places[goal]) : arrivalCell(goal),
      };
    })
    // Clients try the exits in this order, and take the first route that they find. In this order most are short.
    .sort((a, b) => world.indexOf(a.to) - world.indexOf(b.to)),
);

/** Jump points: each map has one in each direction. A jump ends beside the cell where the other begins. */
const jumpPoints = (Object.keys(mapList) as PlaceName[]).flatMap(
  (place): { place: PlaceName; at: CellPoint; landing: CellPoint }[] => {
    const [from, to] = [pixelToCell(places[place].jump.from), pixelToCell(places[place].jump.to)];
    return [
      { place, at: from, landing: to },
      { place, at: [to[0], to[1] - 1], landing: [from[0], from[1] + ('jumpLandsAbove' in mapList[place] ? -1 : 1)] },
    ];
  },
);

const portal = { q_tran_from_range: 2, q_tran_to_range: 1, q_tran_icon: '1' };

export const portals = rows(Q_map_transfer, [
  ...exits.map(({ from, to, at, landing }, i) => ({
    ...portal,
    q_tran_id: 1001 + i,
    q_tran_from_map: mapList[from].id,
    q_tran_from_x: at[0],
    q_tran_from_y: at[1],
    q_tran_to_map: mapList[to].id,
    q_tran_to_x: landing[0],
    q_tran_to_y: landing[1],
  })),
  // A jump begins at exactly one cell.
  ...jumpPoints.map(({ place, at, landing }, i) => ({
    ...portal,
    q_tran_id: 2001 + i,
    q_tran_from_map: mapList[place].id,
    q_tran_from_x: at[0],
    q_tran_from_y: at[1],
    q_tran_from_range: 0,
    q_tran_to_map: mapList[place].id,
    q_tran_to_x: landing[0],
    q_tran_to_y: landing[1],
    q_tran_to_range: 0,
    q_tran_type: 1,
  })),
]);

export const minimaps = rows(
  Q_minimapshow,
  world.map((place) => ({
    q_mapid: mapList[place].id,
    q_min_lv: levelRanges[place][0],
    q_max_lv: levelRanges[place][1],
    q_monster_coord: fieldMonstersOf(place)
      .sort((a, b) => a.level - b.level)
      .map(({ id, cell: [x, y] }) => `${id}_${x}_${y}`)
      .join(';'),
  })),
);

export const hunting = rows(
  Q_target,
  range(1, highestLevel).map((level) => {
    const prey = huntableMonsterAt(level);
    return {
      q_level: level,
      q_mapid: prey.map,
      q_monsterid: toJson([[prey.id]]),
      q_target: toJson([prey.cell]),
    };
  }),
);
