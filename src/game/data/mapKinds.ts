import { Q_boss_world } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Q_map } from '#game/data/bean/maps';

/** What a map is: where one lives and travels, a dungeon or a hall that lets one in, or what one is called to. */
export type MapKind = 'land' | 'dungeon' | 'lair' | 'bounty' | 'valley' | 'casting' | 'siege';

/** The layers of the villains' valley: whose page shows them, and from which VIP level on they cost nothing. */
export const valleys = [
  { map: 50_001, layer: 4, free: 9 },
  { map: 50_002, layer: 7, free: 11 },
] as const;
/** What everybody else pays for the way there. */
export const valleyToll = 2000;
/** Where swords are cast at their hour; one is led to the last. */
const castings = [1002, 1003] as const;
export const castingMap = castings[1];

const events: Readonly<Record<number, MapKind>> = Object.fromEntries([
  ...valleys.map(({ map }) => [map, 'valley'] as const),
  ...castings.map((map) => [map, 'casting'] as const),
  // There is a price on the head of who lives there.
  ...[12_001, 12_002, 12_003].map((map) => [map, 'bounty'] as const),
]);
const siegeRow = 1028;
/** On foot one may go so many levels ahead of one's own, but not to certain death. */
export const daring = 15;

export function KindOfMap(map: number): MapKind {
  if (events[map]) return events[map];
  if (Q_global.Get(siegeRow)?.q_int_value === map) return 'siege';
  if (Q_map.Get(map)?.q_map_zones) return 'dungeon';
  return Q_boss_world.GetList().some((row) => row.q_appear_map === map) ? 'lair' : 'land';
}
