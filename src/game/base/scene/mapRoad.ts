import { Q_map_transfer } from '#game/data/bean/maps';

/** The exits of a map. */
export const GetTranferListByMapId = (mapId: number): Q_map_transfer[] =>
  Q_map_transfer.GetList().filter((way) => way.q_tran_from_map === mapId);

/** Follows one exit after the other. Maps that could have been entered in an earlier step are skipped. */
function SearchMap(exits: Q_map_transfer[], target: number, visitedMaps: readonly number[]): number[] | null {
  const next = exits.map((way) => way.q_tran_to_map);
  for (const map of next) {
    if (visitedMaps.includes(map)) continue;
    if (map === target) return [map];
    const rest = SearchMap(GetTranferListByMapId(map), target, [...visitedMaps, ...next]);
    if (rest) return [map, ...rest];
  }
  return null;
}

/** The maps to enter one after the other, the target last. Null without a route, or if the target has no exits. */
export function SearchRoad(fromMap: number, toMap: number): number[] | null {
  const exits = GetTranferListByMapId(fromMap);
  return exits.length && GetTranferListByMapId(toMap).length ? SearchMap(exits, toMap, []) : null;
}
