import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute } from '#game/data/attributeIds';
import { PowerPerPointOf } from '#game/utils/power';

/** How many parts make one unit: attributes are in points, or in tenths or hundredths of a percent. */
const partsOfPoints = 1;
const partsOfTenths = 10;
const partsOfHundredths = 100;

const attributeTexts: Readonly<Record<number, readonly [name: string, parts: number]>> = {
  [EnumAttribute.ATTACK]: ['攻击', partsOfPoints],
  [EnumAttribute.DEFEND]: ['防御', partsOfPoints],
  [EnumAttribute.CRIT]: ['暴击', partsOfPoints],
  [EnumAttribute.ANTI_CRIT]: ['抗暴击', partsOfPoints],
  [EnumAttribute.DODGE]: ['闪避值', partsOfPoints],
  [EnumAttribute.HIT]: ['命中值', partsOfPoints],
  [EnumAttribute.MAX_BASEHP]: ['生命', partsOfPoints],
  [EnumAttribute.ATTACK_SPEED]: ['攻击速度', partsOfTenths],
  [EnumAttribute.MOVE_SPEED]: ['移动速度', partsOfTenths],
  [EnumAttribute.HOLY_DAMAGE]: ['附加伤害', partsOfPoints],
  [EnumAttribute.DAMAGE_BONUS]: ['伤害加成', partsOfHundredths],
  [EnumAttribute.DAMAGE_REDUCE]: ['伤害减免', partsOfHundredths],
  [EnumAttribute.AUTO_RECOVER_HP]: ['自动回复', partsOfPoints],
  [EnumAttribute.CRIT_DAMAGE_BONUS]: ['暴击伤害加成', partsOfHundredths],
  [EnumAttribute.CRIT__REDUCE]: ['暴击减免', partsOfHundredths],
  [EnumAttribute.EXP_BONUS]: ['经验加成', partsOfHundredths],
  [EnumAttribute.SKILL_BONUS]: ['技能伤害加成', partsOfHundredths],
  [EnumAttribute.BRILLIANT_DAMAGE]: ['神武伤害', partsOfPoints],
  [EnumAttribute.ATTACK_PERCENT]: ['攻击加成', partsOfTenths],
  [EnumAttribute.DEFEND_PERCENT]: ['防御加成', partsOfTenths],
  [EnumAttribute.CRIT_PERCENT]: ['暴击加成', partsOfTenths],
  [EnumAttribute.ANTI_CRIT_PERCENT]: ['抗暴加成', partsOfTenths],
  [EnumAttribute.DODGE_PERCENT]: ['闪避加成', partsOfTenths],
  [EnumAttribute.HIT_PERCENT]: ['命中加成', partsOfTenths],
  [EnumAttribute.MAXHP_PERCENT]: ['生命加成', partsOfTenths],
  [EnumAttribute.ATTACK_SPEED_PERCENT]: ['攻击速度加成', partsOfTenths],
  [EnumAttribute.MOVE_SPEED_PERCENT]: ['移动速度加成', partsOfTenths],
  [EnumAttribute.PALSY_PERCENT]: ['麻痹', partsOfHundredths],
  [EnumAttribute.ANTI_PALSY_PERCENT]: ['抗麻痹', partsOfHundredths],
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
    const [name, parts] = attributeTexts[Number(type)] ?? [String(type), partsOfPoints];
    return [name, parts === partsOfPoints ? whole : `${whole / parts}%`];
  }

  GetFightPowerWithAttrData(data: AttributeData): number {
    return Object.values(EnumAttribute).reduce(
      (sum, type) => sum + data.GetAttribute(type, AttributeData.Fight) * this.GetAttributeRate(type),
      0,
    );
  }
}
