import type { MUIBackgroundImage } from '#engine/ui/base/backgroundImage';
import { UIUtil } from '#engine/utils/uiUtil';
import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute } from '#game/data/attributeIds';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { CooldownWithAttackSpeed } from '#game/utils/skillCooldown';

/** Basic attacks have numbers up to this one. */
const lastBaseSkill = 100;
const rageSkills = [10041, 10042];
/** In cells, for a player without skills. */
const defaultRange = 3;

export const SkillUtil = {
  /** The basic attacks, in the order in which the server lists them. */
  NORMAL_SKILL_MID_PLAYER: [13],
  MAX_FIGHT_STATE: 4,

  IsBaseSkill: (mid: number): boolean => mid <= lastBaseSkill,
  IsNuqiSkill: (mid: number): boolean => rageSkills.includes(mid),

  GetSkillCd(cd: number): number {
    const speed = Mgr.player.mainPlayer.attributeData.GetAttribute(EnumAttribute.ATTACK_SPEED, AttributeData.Fight);
    return CooldownWithAttackSpeed(cd, speed);
  },

  /** In cells. */
  GetSkillDis(mid: number): number {
    const { skillInfos } = Mgr.skill;
    const skill = skillInfos.Get(mid) ?? skillInfos.Get(SkillUtil.NORMAL_SKILL_MID_PLAYER[0]);
    return skill?.FullModel()?.q_range_limit ?? defaultRange;
  },

  GetSkillIcon: (mid: number): MUIBackgroundImage =>
    UIUtil.GetIconByUrl(ResUrl.GetSkillIconKey(mid), ResUrl.GetDefaultItemUrl(), false),
};
