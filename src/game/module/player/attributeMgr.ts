import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute } from '#game/data/attributeIds';
import { PowerPerPointOf } from '#game/utils/power';

/** How many parts make one unit: attributes are in points, or in tenths or hundredths of a percent. */
const plain = 1;
const tenths = 10;
const hundredths = 100;

const names: Readonly<Record<number, readonly [name: string, parts: number]>> = {
  [EnumAttribute.ATTACK]: ['攻击', plain],
  [EnumAttribute.DEFEND]: ['防御', plain],
  [EnumAttribute.CRIT]: ['暴击', plain],
  [EnumAttribute.ANTI_CRIT]: ['抗暴击', plain],
  [EnumAttribute.DODGE]: ['闪避值', plain],
  [EnumAttribute.HIT]: ['命中值', plain],
  [EnumAttribute.MAX_BASEHP]: ['生命', plain],
  [EnumAttribute.ATTACK_SPEED]: ['攻击速度', tenths],
  [EnumAttribute.MOVE_SPEED]: ['移动速度', tenths],
  [EnumAttribute.HOLY_DAMAGE]: ['附加伤害', plain],
  [EnumAttribute.DAMAGE_BONUS]: ['伤害加成', hundredths],
  [EnumAttribute.DAMAGE_REDUCE]: ['伤害减免', hundredths],
  [EnumAttribute.AUTO_RECOVER_HP]: ['自动回复', plain],
  [EnumAttribute.CRIT_DAMAGE_BONUS]: ['暴击伤害加成', hundredths],
  [EnumAttribute.CRIT__REDUCE]: ['暴击减免', hundredths],
  [EnumAttribute.EXP_BONUS]: ['经验加成', hundredths],
  [EnumAttribute.SKILL_BONUS]: ['技能伤害加成', hundredths],
  [EnumAttribute.BRILLIANT_DAMAGE]: ['神武伤害', plain],
  [EnumAttribute.ATTACK_PERCENT]: ['攻击加成', tenths],
  [EnumAttribute.DEFEND_PERCENT]: ['防御加成', tenths],
  [EnumAttribute.CRIT_PERCENT]: ['暴击加成', tenths],
  [EnumAttribute.ANTI_CRIT_PERCENT]: ['抗暴加成', tenths],
  [EnumAttribute.DODGE_PERCENT]: ['闪避加成', tenths],
  [EnumAttribute.HIT_PERCENT]: ['命中加成', tenths],
  [EnumAttribute.MAXHP_PERCENT]: ['生命加成', tenths],
  [EnumAttribute.ATTACK_SPEED_PERCENT]: ['攻击速度加成', tenths],
  [EnumAttribute.MOVE_SPEED_PERCENT]: ['移动速度加成', tenths],
  [EnumAttribute.PALSY_PERCENT]: ['麻痹', hundredths],
  [EnumAttribute.ANTI_PALSY_PERCENT]: ['抗麻痹', hundredths],
};

/** Names of attributes, and their combat power. */
export class AttributeMgr {
  /** Returns the combat power of one point. */
  GetAttributeRate(type: number | string): number {
    return PowerPerPointOf(Number(type));
  }

  /** Returns the name, and the value as it is shown. */
  GetAttrDes(type: number | string, value: number | string): readonly [name: string, value: string | number] {
    const whole = Number.parseInt(String(value), 10);
    const [name, parts] = names[Number(type)] ?? [String(type), plain];
    return [name, parts === plain ? whole : `${whole / parts}%`];
  }

  GetFightPowerWithAttrData(data: AttributeData): number {
    return Object.values(EnumAttribute).reduce(
      (sum, type) => sum + data.GetAttribute(type, AttributeData.Fight) * this.GetAttributeRate(type),
      0,
    );
  }
}
