import { Q_map_transfer } from '#game/data/bean/maps';

/** The exits of a map. */
export const GetTranferListByMapId = (mapId: number): Q_map_transfer[] =>
  Q_map_transfer.GetList().filter((way) => way.q_tran_from_map === mapId);

const NextMaps = (mapId: number) => GetTranferListByMapId(mapId).map((way) => way.q_tran_to_map);

/** True if exits lead from one map to the other without entering `closedMaps`. */
function IsConnected(fromMap: number, toMap: number, closedMaps: ReadonlySet<number>): boolean {
  const foundMaps = new Set([fromMap]);
  // The loop also visits what is added meanwhile.
  for (const map of foundMaps)
    for (const next of NextMaps(map)) {
      if (closedMaps.has(next)) continue;
      if (next === toMap) return true;
      foundMaps.add(next);
    }
  return false;
}

/**
 * The maps to enter one after the other, the target last. Null without a route, or if the target has no exits. Each step
 * takes the first exit that leads on, and skips maps that could have been entered in an earlier step.
 */
export function SearchRoad(fromMap: number, toMap: number): number[] | null {
  if (!GetTranferListByMapId(toMap).length) return null;
  const road: number[] = [];
  const closedMaps = new Set<number>();
  do {
    const openMaps = NextMaps(road.at(-1) ?? fromMap).filter((map) => !closedMaps.has(map));
    for (const map of openMaps) closedMaps.add(map);
    // Exits that lead nowhere are left out at once: to try all ways behind them takes minutes in a large world.
    const next = openMaps.find((map) => map === toMap || IsConnected(map, toMap, closedMaps));
    if (next === undefined) return null;
    road.push(next);
  } while (road.at(-1) !== toMap);
  return road;
}
