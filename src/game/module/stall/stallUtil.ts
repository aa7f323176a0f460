import { HashMap } from '#engine/common/hashMap';
import { Mgr } from '#game/main/mgr';
import { stallKinds } from './stallKinds';
import type { StallGoodsInfo } from './stallMessages';

interface SubMenu {
  ids: readonly number[];
  labels: readonly string[];
}

/** By what offers are compared. */
export const PriceKind = { TOTAL: 0, EACH: 1 } as const;

let menus: HashMap<SubMenu> | null = null;

/** The market's menu of kinds, and the order of what it shows. */
export const StallUtil = {
  TYPE_PLAYER_EQUIP: 0,
  TYPE_RESLINE_EQUIP: 1,
  TYPE_GEM: 2,
  TYPE_DESIGN: 3,
  TYPE_OTHER: 4,

  MENU_TEXT_ARR: stallKinds.map(({ label }) => label),
  MAX_TYPE_ARR: stallKinds.map(({ maxType }) => maxType),

  GetMainType(category: number): SubMenu {
    if (!menus) {
      menus = new HashMap();
      for (const [i, { parts }] of stallKinds.entries())
        menus.Put(i, { ids: parts.map(([id]) => id), labels: parts.map(([, label]) => label) });
    }
    return menus.Get(category)!;
  },

  SortByPrice(priceKind: number, isAscending: boolean): void {
    const PriceOf = ({ gold, iteminfo }: StallGoodsInfo) => (priceKind === PriceKind.EACH ? gold / iteminfo.num : gold);
    Mgr.stall.Sort((a, b) => (isAscending ? PriceOf(a) - PriceOf(b) : PriceOf(b) - PriceOf(a)));
  },
};
