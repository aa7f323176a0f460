import { Q_attribute_rise } from '#game/data/bean/forging';
import { Q_item_simpact } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { ParseUtil } from './parseUtil';

export interface AttributeValue {
  type: number;
  value: number;
  str: string;
}

/** The rules of the forge. */
export const DuanzaoUtil = {
  /** The first of a piece's attributes: it alone tells what the piece is worth. */
  GetAttributeV(mid: number, lv: number): AttributeValue {
    const [base] = ParseUtil.ReadAttributes(Q_item_simpact.Get(mid)?.q_attribute);
    if (!base) return { type: 0, value: 0, str: '???' };
    const rise = lv > 0 ? ParseUtil.ReadAttributes(Q_attribute_rise.Get(`${mid}_${lv}`)?.q_attribute) : [];
    const more = rise.find(({ type }) => type === base.type)?.value ?? 0;
    return { type: base.type, value: base.value + more, str: Mgr.attributeMgr.GetAttrDes(base.type, 0)[0] };
  },

  GetEquipFighting(mid: number, lv: number): number {
    const { type, value } = DuanzaoUtil.GetAttributeV(mid, lv);
    return Math.floor(value * Mgr.attributeMgr.GetAttributeRate(type));
  },
};
