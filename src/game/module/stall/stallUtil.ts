import { HashMap } from '#engine/common/hashMap';
import { Mgr } from '#game/main/mgr';
import { marketCategories } from './stallKinds';
import type { StallGoodsInfo } from './stallMessages';

interface Subcategories {
  ids: readonly number[];
  labels: readonly string[];
}

/** Compares listings by their total price or by the price of one item. */
export const PriceKind = { TOTAL: 0, PER_ITEM: 1 } as const;

let subcategoriesByCategory: HashMap<Subcategories> | null = null;

/** The categories of the market, and the sorting of its listings. */
export const StallUtil = {
  TYPE_PLAYER_EQUIP: 0,
  TYPE_RESLINE_EQUIP: 1,
  TYPE_GEM: 2,
  TYPE_DESIGN: 3,
  TYPE_OTHER: 4,

  MENU_TEXT_ARR: marketCategories.map(({ label }) => label),
  MAX_TYPE_ARR: marketCategories.map(({ maxType }) => maxType),

  GetMainType(category: number): Subcategories {
    if (!subcategoriesByCategory) {
      subcategoriesByCategory = new HashMap();
      for (const [i, { subcategories }] of marketCategories.entries())
        subcategoriesByCategory.Put(i, {
          ids: subcategories.map(([id]) => id),
          labels: subcategories.map(([, label]) => label),
        });
    }
    return subcategoriesByCategory.Get(category)!;
  },

  SortByPrice(priceKind: number, isAscending: boolean): void {
    const priceOf = ({ gold, iteminfo }: StallGoodsInfo) =>
      priceKind === PriceKind.PER_ITEM ? gold / iteminfo.num : gold;
    Mgr.stall.SortListings((a, b) => (isAscending ? priceOf(a) - priceOf(b) : priceOf(b) - priceOf(a)));
  },
};
