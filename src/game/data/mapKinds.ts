import { Q_boss_world } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Q_map } from '#game/data/bean/maps';

/** Kinds of maps: open land, dungeons, a boss's lair, and maps of timed events and bounties. */
export type MapKind = 'land' | 'dungeon' | 'lair' | 'bounty' | 'valley' | 'casting' | 'siege';

/** Floors of the villains' valley: the map, the floor's number, and the VIP level from which entering is free. */
export const valleys = [
  { map: 50_001, floor: 4, freeFromVip: 9 },
  { map: 50_002, floor: 7, freeFromVip: 11 },
] as const;
/** What players below that VIP level pay to enter. */
export const valleyEntryPrice = 2000;
/** Maps of the sword casting event. Players are led to the last one. */
const castingMaps = [1002, 1003] as const;
export const castingMap = castingMaps[1];

const eventMapKinds: Readonly<Record<number, MapKind>> = Object.fromEntries([
  ...valleys.map(({ map }) => [map, 'valley'] as const),
  ...castingMaps.map((map) => [map, 'casting'] as const),
  // Maps of the bounty bosses.
  ...[12_001, 12_002, 12_003].map((map) => [map, 'bounty'] as const),
]);
const siegeMapRow = 1028;
/**
 * Players walk to maps whose level is at most this much above their own; monsters beyond it would kill them at once.
 */
export const maxLevelsAbovePlayer = 15;

export function KindOfMap(map: number): MapKind {
  if (eventMapKinds[map]) return eventMapKinds[map];
  if (Q_global.Get(siegeMapRow)?.q_int_value === map) return 'siege';
  if (Q_map.Get(map)?.q_map_zones) return 'dungeon';
  return Q_boss_world.GetList().some((row) => row.q_appear_map === map) ? 'lair' : 'land';
}
