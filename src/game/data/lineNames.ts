import { EnumItemType } from '#game/data/enumItemType';
import { EnumResline } from '#game/data/enumResline';
import { Extra } from './extras';

const { HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, SCABBARD, STEP, ZHAOSHI, JIANLING } = EnumResline;

/** The name of a growth line, the names of its gear slots, and the item type of its gear. */
interface LineNames {
  name: string;
  slotNames: readonly string[];
  gearItemType: number;
}

export const lineNames: Readonly<Record<number, LineNames>> = {
  [HORSE]: { name: '坐骑', slotNames: ['坐鞍', '挂件', '缰绳', '脚蹬'], gearItemType: EnumItemType.MountEquip },
  [GUANGWU]: { name: '光武', slotNames: ['护鞘', '利刃', '护柄', '玉璇'], gearItemType: EnumItemType.GuangWuEquip },
  [SHUTONG]: { name: '书童', slotNames: ['头饰', '衣服', '鞋子', '护手'], gearItemType: EnumItemType.GirlEquip },
  [BAOQI]: { name: '宝骑', slotNames: ['首凯', '蹬具', '蹄铁', '鞍甲'], gearItemType: EnumItemType.BaoQiEquip },
  [DRAGON]: { name: '法器', slotNames: ['肩羽', '飞羽', '覆角', '覆羽'], gearItemType: EnumItemType.FaqiEquip },
  [WUXUE]: { name: '武学', slotNames: ['内功', '外功', '心法', '技击'], gearItemType: EnumItemType.EQUIP_MARTIALARTS },
  [SCABBARD]: { name: '剑鞘', slotNames: ['鞘口', '护环', '名牌', '剑镖'], gearItemType: EnumItemType.EQUIP_SCABBARD },
  [STEP]: { name: '脚印', slotNames: ['勇气', '力量', '愤怒', '无畏'], gearItemType: EnumItemType.EQUIP_STEP },
  [ZHAOSHI]: { name: '招式', slotNames: ['贯通', '青炉', '化神', '奥义'], gearItemType: EnumItemType.EQUIP_ZHAOSHI },
  [JIANLING]: { name: '剑灵', slotNames: ['魂心', '魂精', '魂气', '魂魄'], gearItemType: EnumItemType.EQUIP_JIANLING },
};

/** The name of the light fan that replaces a light sword. */
export const FanNameOf = (look: string): string => look.replace(/剑$/, '扇');

/** True if the job's light weapons are fans, which have names and pictures of their own. */
export const HasLightFans = (job: number | undefined): boolean => job === 2 && Extra('lightFans');

/** Returns the name of a look as it is called for the job. */
export const LookNameFor = (job: number, look: string): string => (HasLightFans(job) ? FanNameOf(look) : look);

/** Growth lines that can wear gear. The scabbard can't yet. */
export const linesWithGear = [HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, STEP, ZHAOSHI, JIANLING];

/** The growth line that wears gear of this item type. */
export const LineOfGear = (itemType: number): number | undefined =>
  linesWithGear.find((type) => lineNames[type].gearItemType === itemType);
