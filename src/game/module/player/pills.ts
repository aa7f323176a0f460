import { AttributeData } from '#game/data/attributeData';
import { EnumBaseAttribute } from '#game/data/attributeIds';
import { Q_item } from '#game/data/bean/items';
import { GlobalParse } from '#game/data/globalParse';
import { Mgr } from '#game/main/mgr';

/** Row of `Q_global` with the attribute pills. */
const pillsRow = 1190;

export interface Pill {
  model: number;
  held: number;
  used: number;
  /** The largest number that the role can use at its level. */
  cap: number;
  /** How many pills of the bag can still be used. */
  usable: number;
}

/** A row of the table. The limit rises by `growth` with each level above `from`. */
type Row = readonly [model: number, from: number, growth: number];

export function Pills(): Pill[] {
  const { attrItem, attributeData } = Mgr.player.mainPlayer;
  const level = attributeData.GetAttribute(EnumBaseAttribute.LEVEL, AttributeData.Base);
  return (JSON.parse(GlobalParse.GetString(pillsRow) ?? '[]') as Row[]).flatMap(([model, from, growth]) => {
    const item = Q_item.Get(model);
    if (!item) return [];
    const held = Mgr.backpack.GetItemNumber(model);
    const used = attrItem.findLast(({ itemModelId }) => itemModelId === model)?.itemNum ?? 0;
    const cap = item.q_item_limit + growth * Math.max(0, level - from);
    return { model, held, used, cap, usable: Math.max(0, Math.min(cap - used, held)) };
  });
}

export const HasUsablePill = (): boolean => Pills().some(({ usable }) => usable > 0);
