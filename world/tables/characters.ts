import { Q_character, Q_newrole_defaultvalue } from '../../src/game/data/bean/characters.ts';
import { Q_rest } from '../../src/game/data/bean/npcs.ts';
import { basicAttributesAt, experienceForLevel, experienceOfKill, highestLevel } from './balance.ts';
import { attributeText } from './cells.ts';
import { item } from './items.ts';
import { range, roundToThreeDigits, rows } from './rows.ts';
import { jobOfSkill, roleSkills } from './skillIds.ts';

const skillsLearnedAt = (level: number) =>
  Object.entries(roleSkills)
    .filter(([, skill]) => skill.level === level)
    .map(([id]) => `${jobOfSkill(Number(id))}|${id}`)
    .join(',');

export const characters = rows(
  Q_character,
  range(1, highestLevel).map((level) => ({
    q_level: level,
    q_exp: experienceForLevel(level),
    q_attribute: attributeText(basicAttributesAt(level)),
    q_auto_recover_hp: Math.round(0.06 * (basicAttributesAt(level).life ?? 0)),
    q_auto_addskill: skillsLearnedAt(level),
  })),
);

/** Half a minute of meditation gives the experience of three kills. */
export const meditation = rows(
  Q_rest,
  range(1, highestLevel).map((level) => ({
    q_level: level,
    q_period: 30,
    q_exp: roundToThreeDigits(experienceOfKill(level) * 3),
    q_double: 50,
    q_recover: 100,
    q_critical: 10,
  })),
);

/** Skills and items of a new role. The first quests give the rest. */
export const newcomers = rows(
  Q_newrole_defaultvalue,
  [1, 2].map((sex) => ({
    q_sex: sex,
    q_skills: `${10 * sex + 1},1`,
    q_initlevel: 1,
    q_bageitems: `${item.healing},10,1,0,:${item.newcomerGift},1,1,0,`,
  })),
);
