import { Q_equip_forge, Q_equip_suit_bonus } from '#game/data/bean/forging';
import { Q_global } from '#game/data/bean/global';
import { Q_item } from '#game/data/bean/items';

export const SuitTypeEnum = { SUIT_TYPE_EQUIP: 1, SUIT_TYPE_HUFU: 2, SUIT_TYPE_RING: 3 } as const;

/** The ten places of a suit. */
export const suitPlaces = [0, 1, 2, 3, 4, 5, 8, 9, 6, 7] as const;
/** With so many pieces it gives more. */
export const suitGrades = [2, 3, 5, 7, 10] as const;
const leastRank = 4;
const pairs = [
  { places: [8, 9], row: 1017 },
  { places: [6, 7], row: 1016 },
] as const;

/** By place, the star of what is worn there; an empty place has none. */
export type Stars = ReadonlyMap<number, number>;

export const StarRow = (star: number, place: number, type: number): Q_equip_forge | undefined =>
  Q_equip_forge.Get(`${star}_${place}_${type}`);

/** A piece too plain for a suit. */
export const IsShortRank = (model: number): boolean => (Q_item.Get(model)?.q_rank ?? 0) < leastRank;

/** What raises a place to that star. */
export const MaterialsOf = (row: Q_equip_forge | undefined): readonly [item: number, num: number][] =>
  row?.q_material ? JSON.parse(row.q_material) : [];

/** The suit climbs together: nobody goes ahead before all have reached his star. */
export const IsSuitReady = (stars: Stars, star: number): boolean =>
  star === 0 || suitPlaces.every((place) => (stars.get(place) ?? 0) >= star);

/** How many pieces have come so far. */
export const CountAt = (stars: Stars, star: number): number =>
  star > 0 ? [...stars.values()].filter((one) => one >= star).length : 0;

export const SuitBonus = (star: number, pieces: number, type: number): Q_equip_suit_bonus | undefined =>
  Q_equip_suit_bonus.Get(`${star}_${SuitTypeEnum.SUIT_TYPE_EQUIP}_${pieces}_${type}`);

/** All that a suit gives now: each star by the pieces that have reached it. */
export function SuitGifts(stars: Stars, type: number): string[] {
  const gifts: string[] = [];
  for (let star = 1; CountAt(stars, star) > 0; star++) {
    const count = CountAt(stars, star);
    const grade = suitGrades.findLast((pieces) => pieces <= count);
    const gift = grade && SuitBonus(star, grade, type)?.q_attribute;
    if (gift) gifts.push(gift);
  }
  return gifts;
}

/** Two rings, and two charms, make all gear better: by attribute, in ten-thousandths of what it gives by itself. */
export function PairGifts(stars: Stars): Map<number, number> {
  const gifts = new Map<number, number>();
  for (const { places, row } of pairs) {
    const star = Math.min(...places.map((place) => stars.get(place) ?? 0));
    const steps: [type: number, value: number][][] = JSON.parse(Q_global.Get(row)?.q_string_value ?? '[]');
    for (const [type, value] of steps[star - 1] ?? []) gifts.set(type, (gifts.get(type) ?? 0) + value);
  }
  return gifts;
}
