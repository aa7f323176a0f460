import { Q_boss_world } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Q_map_transfer } from '#game/data/bean/maps';
import { Q_zone } from '#game/data/bean/zones';
import { ParseUtil } from '#game/utils/parseUtil';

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
const swordCastingMapIds = [1002, 1003] as const;
export const swordCastingMapId = swordCastingMapIds[1];

const eventMapKinds: Readonly<Record<number, MapKind>> = Object.fromEntries([
  ...valleys.map(({ map }) => [map, 'valley'] as const),
  ...swordCastingMapIds.map((map) => [map, 'casting'] as const),
  // Maps of the bounty bosses.
  ...[12_001, 12_002, 12_003].map((map) => [map, 'bounty'] as const),
]);
const siegeMapRowId = 1028;

/** True if an exit of another map leads there. The siege may take place in an ordinary town. */
export const HasEntrance = (mapId: number) =>
  Q_map_transfer.GetList().some(
    ({ q_tran_from_map, q_tran_to_map }) => q_tran_to_map === mapId && q_tran_from_map !== mapId,
  );

let zoneByMapId: Map<number, Q_zone> | null = null;

/** The dungeon that the map belongs to. */
export function ZoneOf(mapId: number): Q_zone | undefined {
  if (!zoneByMapId && Q_zone.GetList().length) {
    zoneByMapId = new Map();
    for (const zone of Q_zone.GetList())
      for (const id of ParseUtil.ReadList<number>(zone.q_mapid)) zoneByMapId.set(Number(id), zone);
  }
  return zoneByMapId?.get(mapId);
}

export function KindOfMap(mapId: number): MapKind {
  if (eventMapKinds[mapId]) return eventMapKinds[mapId];
  if (Q_global.Get(siegeMapRowId)?.q_int_value === mapId && !HasEntrance(mapId)) return 'siege';
  if (ZoneOf(mapId)) return 'dungeon';
  return Q_boss_world.GetList().some((row) => row.q_appear_map === mapId) ? 'lair' : 'land';
}
