import { EnumItemType } from '#game/data/enumItemType';
import { EnumResline } from '#game/data/enumResline';

const { HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, SCABBARD, STEP, ZHAOSHI, JIANLING } = EnumResline;

/** The name of a growth line, the names of its gear slots, and the item type of its gear. */
interface LineName {
  name: string;
  slots: readonly string[];
  gear: number;
}

export const lineNames: Readonly<Record<number, LineName>> = {
  [HORSE]: { name: '坐骑', slots: ['坐鞍', '挂件', '缰绳', '脚蹬'], gear: EnumItemType.MountEquip },
  [GUANGWU]: { name: '光武', slots: ['护鞘', '利刃', '护柄', '玉璇'], gear: EnumItemType.GuangWuEquip },
  [SHUTONG]: { name: '书童', slots: ['头饰', '衣服', '鞋子', '护手'], gear: EnumItemType.GirlEquip },
  [BAOQI]: { name: '宝骑', slots: ['首凯', '蹬具', '蹄铁', '鞍甲'], gear: EnumItemType.BaoQiEquip },
  [DRAGON]: { name: '法器', slots: ['肩羽', '飞羽', '覆角', '覆羽'], gear: EnumItemType.FaqiEquip },
  [WUXUE]: { name: '武学', slots: ['内功', '外功', '心法', '技击'], gear: EnumItemType.EQUIP_MARTIALARTS },
  [SCABBARD]: { name: '剑鞘', slots: ['鞘口', '护环', '名牌', '剑镖'], gear: EnumItemType.EQUIP_SCABBARD },
  [STEP]: { name: '脚印', slots: ['勇气', '力量', '愤怒', '无畏'], gear: EnumItemType.EQUIP_STEP },
  [ZHAOSHI]: { name: '招式', slots: ['贯通', '青炉', '化神', '奥义'], gear: EnumItemType.EQUIP_ZHAOSHI },
  [JIANLING]: { name: '剑灵', slots: ['魂心', '魂精', '魂气', '魂魄'], gear: EnumItemType.EQUIP_JIANLING },
};

/** Heroes who fight with a fan have light fans in place of light swords. */
export const LookNameFor = (job: number, look: string): string => (job === 2 ? look.replace(/剑$/, '扇') : look);

/** Growth lines that can wear gear. The scabbard can't yet. */
export const gearLines = [HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, STEP, ZHAOSHI, JIANLING];

/** The growth line that wears gear of this item type. */
export const LineOfGear = (itemType: number): number | undefined =>
  gearLines.find((type) => lineNames[type].gear === itemType);
