import { AttributeData } from '#game/data/attributeData';
import { EnumBaseAttribute } from '#game/data/attributeIds';
import { Q_item } from '#game/data/bean/items';
import { GlobalParse } from '#game/data/globalParse';
import { Mgr } from '#game/main/mgr';
import { ParseUtil } from '#game/utils/parseUtil';

/** Row of `Q_global` with the attribute pills. */
const pillsGlobalId = 1190;

export interface Pill {
  model: number;
  ownedCount: number;
  usedCount: number;
  /** The largest number that the role can use at its level. */
  maxCount: number;
  /** How many pills of the bag can still be used. */
  usableCount: number;
}

/** A row of the table. The limit rises by `perLevel` with each level above `fromLevel`. */
type PillLimit = readonly [model: number, fromLevel: number, perLevel: number];

export function AttributePills(): Pill[] {
  const { attrItem, attributeData } = Mgr.player.mainPlayer;
  const level = attributeData.GetAttribute(EnumBaseAttribute.LEVEL, AttributeData.Base);
  return ParseUtil.ReadList<PillLimit>(GlobalParse.GetString(pillsGlobalId)).flatMap(([model, fromLevel, perLevel]) => {
    const item = Q_item.Get(model);
    if (!item) return [];
    const ownedCount = Mgr.backpack.GetItemNumber(model);
    const usedCount = attrItem.findLast(({ itemModelId }) => itemModelId === model)?.itemNum ?? 0;
    const maxCount = item.q_item_limit + perLevel * Math.max(0, level - fromLevel);
    return {
      model,
      ownedCount,
      usedCount,
      maxCount,
      usableCount: Math.max(0, Math.min(maxCount - usedCount, ownedCount)),
    };
  });
}

export const HasUsablePill = (): boolean => AttributePills().some(({ usableCount }) => usableCount > 0);
