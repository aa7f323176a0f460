import type { EquipPosSuitInfo } from './equipRefineMessages';

/** By item type: how many slots have each star. */
export type SuitStars = ReadonlyMap<number, ReadonlyMap<number, number>>;

export function CountStars(infos: Iterable<EquipPosSuitInfo>): SuitStars {
  const counts = new Map<number, Map<number, number>>();
  for (const { itemType, equipSuit } of infos) {
    const stars = counts.get(itemType) ?? new Map<number, number>();
    counts.set(itemType, stars.set(equipSuit, (stars.get(equipSuit) ?? 0) + 1));
  }
  return counts;
}
