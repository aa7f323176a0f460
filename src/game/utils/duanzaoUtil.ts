import { HashMap } from '#engine/common/hashMap';
import { Q_item, Q_item_simpact } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import {
  GetSockets,
  MaterialPriceOf,
  RefineStoneLimit,
  RefineStoneOf,
  StoneAttributeEnum,
  StrengtheningRowOf,
} from './forgeRules';
import { ParseUtil } from './parseUtil';

export interface AttributeValue {
  type: number;
  value: number;
  str: string;
}

/** Whether a worn piece can be strengthened, or why not. */
export const UpMrakEnum = {
  UP_NO_OBJ: 0,
  UP_UN_UP: 1,
  UP_MAX_LEVEL: 2,
  UP_SHORT_MATERIAL: 3,
  UP_SHORT_GOLD: 4,
  UP_EN_UP: 5,
} as const;

/** What can be done with a socket. It is null if the gem in it is as good as any in the bag. */
export const StoneGridMarkEnum = {
  INLAY: 0,
  UNINLAY: 1,
  REPLACE: 2,
  NORMAL: 4,
  UNOPEN: 6,
} as const;

export const RefineMrakEnum = {
  MAX_REFINE: 0,
  MAX_REFINE_AND_QUILITY: 1,
  UN_BAGNUM: 2,
  EN_REFINE: 3,
} as const;

export interface SocketView {
  type: number | null;
  /** The strengthening level that opens it. */
  extra?: number;
}

export interface RefineStone {
  item: Q_item | undefined;
  bagNum: number;
  maxNum: number;
  usedNum: number;
}

const { ATTACK, DEFENSE, HP } = StoneAttributeEnum;
const stoneKinds = [ATTACK, DEFENSE, HP];
const maxQuality = 10;
const firstAttributeByKey = new Map<string, { type: number; value: number } | undefined>();

/** The first attribute of a piece. It is cached, since red dots ask for it very often. */
function FirstAttributeOf(mid: number, lv: number): { type: number; value: number } | undefined {
  const key = `${mid}_${lv}`;
  if (!firstAttributeByKey.has(key)) {
    const [base] = ParseUtil.ReadAttributes(Q_item_simpact.Get(mid)?.q_attribute);
    const strengthening = base && lv > 0 ? ParseUtil.ReadAttributes(StrengtheningRowOf(mid, lv)?.q_attribute) : [];
    const strengtheningValue = strengthening.find(({ type }) => type === base.type)?.value ?? 0;
    firstAttributeByKey.set(key, base && { type: base.type, value: base.value + strengtheningValue });
  }
  return firstAttributeByKey.get(key);
}

/** The forge's rules, applied to the local player's bag and gear. */
export const DuanzaoUtil = {
  /** The first of a piece's attributes: it alone tells what the piece is worth. */
  GetAttributeV(mid: number, lv: number): AttributeValue {
    const attribute = FirstAttributeOf(mid, lv);
    if (!attribute) return { type: 0, value: 0, str: '???' };
    return { ...attribute, str: Mgr.attributeMgr.GetAttrDes(attribute.type, 0)[0] };
  },

  GetEquipFighting(mid: number, lv: number): number {
    const { type, value } = FirstAttributeOf(mid, lv) ?? { type: 0, value: 0 };
    return Math.floor(value * Mgr.attributeMgr.GetAttributeRate(type));
  },

  // Strengthening

  IsFullCondition({ itemModelId: mid, strenthenLv: level }: ItemInfo, autoBuy: boolean): number {
    const maxLevel = Q_item.Get(mid)?.q_max_strengthen ?? 0;
    if (maxLevel <= 0) return UpMrakEnum.UP_UN_UP;
    if (level >= maxLevel) return UpMrakEnum.UP_MAX_LEVEL;
    const strengthening = StrengtheningRowOf(mid, level + 1);
    if (!strengthening) return UpMrakEnum.UP_UN_UP;
    const missing = strengthening.q_up_item_num - Mgr.backpack.GetOwnedAmount(strengthening.q_up_item_id);
    if (missing <= 0) return UpMrakEnum.UP_EN_UP;
    if (!autoBuy) return UpMrakEnum.UP_SHORT_MATERIAL;
    const cost = missing * MaterialPriceOf(strengthening.q_up_item_id);
    const canAfford = cost <= Mgr.player.mainPlayer.attributeData.TotalGold();
    return canAfford ? UpMrakEnum.UP_EN_UP : UpMrakEnum.UP_SHORT_GOLD;
  },

  // Gems

  GetStoenGridMarkVExt(itemType: number, equipType: number, stoneType: number): SocketView {
    const wornPiece = Mgr.equip.GetEquipByType(itemType, equipType);
    const socket = GetSockets().find(({ type }) => type === stoneType);
    if (!wornPiece || !socket) return { type: StoneGridMarkEnum.NORMAL };
    if (wornPiece.strenthenLv < socket.preLevel) return { type: StoneGridMarkEnum.UNOPEN, extra: socket.preLevel };
    const gem = Mgr.gem.GetInlayStoneExt(itemType, equipType, stoneType);
    const isBetter = Mgr.gem.BestRank(stoneType) > (gem?.stoneC.q_rank ?? -1);
    if (gem) return { type: isBetter ? StoneGridMarkEnum.REPLACE : null };
    return { type: isBetter ? StoneGridMarkEnum.INLAY : StoneGridMarkEnum.UNINLAY };
  },

  /** What the sockets of a worn piece offer together. */
  GetEquipGridMarkExt(itemType: number, equipType: number): number {
    if (!Mgr.equip.GetEquipByType(itemType, equipType)?.strenthenLv) return StoneGridMarkEnum.NORMAL;
    const offers = stoneKinds.map((kind) => DuanzaoUtil.GetStoenGridMarkVExt(itemType, equipType, kind).type);
    const { INLAY, REPLACE, NORMAL } = StoneGridMarkEnum;
    return [INLAY, REPLACE].find((offer) => offers.includes(offer)) ?? NORMAL;
  },

  // Refining

  /** The refining stones of a piece's slot, by kind. They stay in the slot, whichever piece is worn. */
  GetRefineStoneHash(mid: number): HashMap<RefineStone> {
    const { q_type = 0, q_kind = 0, q_rank = 0 } = Q_item.Get(mid) ?? {};
    const stones = new HashMap<RefineStone>();
    for (const kind of stoneKinds) {
      const item = RefineStoneOf(kind);
      stones.Put(kind, {
        item,
        maxNum: RefineStoneLimit(q_rank, kind),
        usedNum: item ? Mgr.equipRefine.CountStones(q_type, q_kind, item.q_id) : 0,
        bagNum: item ? Mgr.backpack.GetOwnedAmount(item.q_id) : 0,
      });
    }
    return stones;
  },

  GetRefineMark(mid: number): number {
    const stones = DuanzaoUtil.GetRefineStoneHash(mid).Values();
    if (stones.some(({ maxNum, usedNum, bagNum }) => usedNum < maxNum && bagNum > 0)) return RefineMrakEnum.EN_REFINE;
    if (!stones.some(({ maxNum, usedNum }) => maxNum <= usedNum)) return RefineMrakEnum.UN_BAGNUM;
    const isTop = (Q_item.Get(mid)?.q_rank ?? 0) >= maxQuality;
    return isTop ? RefineMrakEnum.MAX_REFINE_AND_QUILITY : RefineMrakEnum.MAX_REFINE;
  },

  IsEnableRefine: (mid: number): boolean => DuanzaoUtil.GetRefineMark(mid) === RefineMrakEnum.EN_REFINE,
};
