import { Q_godarms_base, Q_godarms_up } from '#game/data/bean/appearance';
import { ParseUtil } from '#game/utils/parseUtil';

export const weaponCount = 4;

/** The materials that strengthen a weapon and the experience that each gives, from the smallest on. */
export const WeaponMaterialsOf = (weaponId: number): readonly (readonly [item: number, experience: number])[] =>
  ParseUtil.ReadJson(Q_godarms_base.Get(weaponId)?.q_item_cost) ?? [];

export const SkillsOf = (weaponId: number): readonly (readonly [level: number, skill: number])[] =>
  ParseUtil.ReadJson(Q_godarms_base.Get(weaponId)?.q_skill_activate) ?? [];

export const LevelRowOf = (weaponId: number, level: number): Q_godarms_up | undefined =>
  Q_godarms_up.Get(`${weaponId}_${level}`);

export interface WeaponGrowth {
  level: number;
  exp: number;
}

/** True at the last level of the table. A weapon whose level the table lacks isn't there. */
export const IsAtTopRank = (weaponId: number, { level }: WeaponGrowth): boolean =>
  !!LevelRowOf(weaponId, level) && !LevelRowOf(weaponId, level + 1);
