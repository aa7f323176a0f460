import { Q_equip_forge, Q_equip_suit_bonus } from '#game/data/bean/forging';
import { Q_global } from '#game/data/bean/global';
import { Q_item } from '#game/data/bean/items';
import { ParseUtil } from './parseUtil';

export const SuitTypeEnum = { SUIT_TYPE_EQUIP: 1, SUIT_TYPE_HUFU: 2, SUIT_TYPE_RING: 3 } as const;

/** The ten slots of a suit. */
export const suitSlots = [0, 1, 2, 3, 4, 5, 8, 9, 6, 7] as const;
/** Numbers of pieces that give a bonus. */
export const suitPieceCounts = [2, 3, 5, 7, 10] as const;
const minSuitRank = 4;
/** The slots of two rings and of two charms. A pair improves all gear. */
export const suitPairs = [
  { slots: [8, 9], row: 1017 },
  { slots: [6, 7], row: 1016 },
] as const;

/** The star of each slot. Empty slots are left out. */
export type StarsBySlot = ReadonlyMap<number, number>;

export const StarRow = (star: number, slot: number, type: number): Q_equip_forge | undefined =>
  Q_equip_forge.Get(`${star}_${slot}_${type}`);

/** True if the piece's rank is too low for a suit. */
export const IsShortRank = (model: number): boolean => (Q_item.Get(model)?.q_rank ?? 0) < minSuitRank;

/** The materials that raise a slot to the row's star. */
export const StarMaterials = (row: Q_equip_forge | undefined): readonly [item: number, num: number][] =>
  ParseUtil.ReadList(row?.q_material);

/** True if all slots have reached the star: only then can one of them get the next. */
export const IsSuitReady = (stars: StarsBySlot, star: number): boolean =>
  star === 0 || suitSlots.every((place) => (stars.get(place) ?? 0) >= star);

/** How many slots are at this star. Those of a higher star count there alone. */
export const CountSlotsAtStar = (stars: StarsBySlot, star: number): number =>
  [...stars.values()].filter((one) => one === star).length;

export const SuitBonus = (star: number, pieces: number, type: number): Q_equip_suit_bonus | undefined =>
  Q_equip_suit_bonus.Get(`${star}_${SuitTypeEnum.SUIT_TYPE_EQUIP}_${pieces}_${type}`);

/** The row that names a star's suit: the one for the most pieces. */
export const SuitRow = (star: number, type: number): Q_equip_suit_bonus | undefined =>
  suitPieceCounts.map((pieces) => SuitBonus(star, pieces, type)).findLast((row) => row);

/** The attributes that a suit adds: for each star a bonus that depends on how many slots are at it. */
export const SuitAttributeTexts = (stars: StarsBySlot, type: number): string[] =>
  [...new Set(stars.values())].flatMap(
    (star) => SuitBonus(star, CountSlotsAtStar(stars, star), type)?.q_attribute ?? [],
  );

/** What a pair adds at a star: by attribute, the share of each piece's own value in ten-thousandths. */
export const PairShares = (row: number, star: number): readonly [type: number, share: number][] =>
  ParseUtil.ReadList<[type: number, share: number][]>(Q_global.Get(row)?.q_string_value)[star - 1] ?? [];

/** The star of a pair is the lower one of its two slots. */
export const PairStar = (stars: StarsBySlot, slots: readonly number[]): number =>
  Math.min(...slots.map((place) => stars.get(place) ?? 0));

/** The shares that all pairs add together. */
export function AllPairShares(stars: StarsBySlot): Map<number, number> {
  const shares = new Map<number, number>();
  for (const { slots, row } of suitPairs)
    for (const [type, share] of PairShares(row, PairStar(stars, slots)))
      shares.set(type, (shares.get(type) ?? 0) + share);
  return shares;
}
