import { EnumAttribute } from '#game/data/attributeIds';
import type { Q_disguise_upgrade } from '#game/data/bean/disguise';
import { Q_item } from '#game/data/bean/items';
import { JinjieTipsInfo } from '#game/ui/disguise';

const { ATTACK, DEFEND, MAX_BASEHP } = EnumAttribute;
const attributeNames: Readonly<Record<number, string>> = { [ATTACK]: '攻击', [DEFEND]: '防御', [MAX_BASEHP]: '生命' };

/** A card beside the next star: what it adds, and what it costs. */
export class JinjieTipsInfoExt extends JinjieTipsInfo {
  SetData({ q_attribute, q_item_upgrade, q_item_num }: Q_disguise_upgrade): void {
    // Shows only the last attribute of the list.
    const [, type, value] = /(\d+):(\d+)\D*$/.exec(q_attribute ?? '') ?? [];
    this.labCue2.SetText(attributeNames[Number(type)] ? `${attributeNames[Number(type)]}+${value}` : '');
    this.labCue21.SetText(`所需：${Q_item.Get(q_item_upgrade)?.q_name ?? ''}*${q_item_num}`);
  }
}
