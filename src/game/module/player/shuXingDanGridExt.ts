import { UIUtil } from '#engine/utils/uiUtil';
import { EnumAttribute } from '#game/data/attributeIds';
import { Q_item_simpact } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { ShuXingDanGrid } from '#game/ui/player';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { ParseUtil } from '#game/utils/parseUtil';
import type { Pill } from './pills';

const { MAX_BASEHP, ATTACK, DEFEND, HIT, DODGE, CRIT, ANTI_CRIT } = EnumAttribute;
const [availableColor, missingColor] = [0xa9dd8d, 0xa89a84];
const attributeNames: Readonly<Record<number, string>> = {
  [MAX_BASEHP]: '气血',
  [ATTACK]: '攻击',
  [DEFEND]: '防御',
  [HIT]: '命中',
  [DODGE]: '闪避',
  [CRIT]: '暴击',
  [ANTI_CRIT]: '抗暴击',
};
const AttributeNameOf = (type: number) => attributeNames[type] ?? Mgr.attributeMgr.GetAttrDes(type, 0)[0];

/** Returns the attribute that a number of pills has added. */
function AddedAttributeOf({ model, usedCount }: Pill): [name: string, gain: string] {
  const effect = Q_item_simpact.Get(model);
  const [flat] = ParseUtil.ReadAttributes(effect?.q_attribute);
  if (flat) return [`${AttributeNameOf(flat.type)}：`, String(flat.value * usedCount)];
  const [firstRatio] = ParseUtil.DecodAttribute(effect?.q_attributeRatios);
  return firstRatio
    ? [`基础${AttributeNameOf(firstRatio.type)}：`, `${(Number(firstRatio.value) * usedCount) / 100}%`]
    : ['', ''];
}

export class ShuXingDanGridExt extends ShuXingDanGrid {
  SetData(pill: Pill): void {
    const { model, ownedCount, usedCount, maxCount } = pill;
    GridUtil.ShowItem(this.gridItem, ItemUtil.ItemIdToItem(model, ownedCount), { showsCount: false });
    UIUtil.ConnectLabelHtmlText(this.labCue2, AddedAttributeOf(pill));
    UIUtil.ConnectLabelHtmlText(this.labCue, [`${usedCount}/${maxCount}`]);
    UIUtil.ConnectLabelHtmlText(this.labCue1, [ownedCount]);
    this.labCue1.SetColor(ownedCount ? availableColor : missingColor);
    this.progUsed.setPercent(maxCount ? Math.min(100, (usedCount / maxCount) * 100) : 0);
  }
}
