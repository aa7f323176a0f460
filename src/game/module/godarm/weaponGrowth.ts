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

export const IsAtTopRank = (weaponId: number, { level }: WeaponGrowth): boolean => !!LevelRowOf(weaponId, level)?.q_top;

/** Experience that is missing until the next rank, 0 at the top rank. One request never adds more. */
export function ExpToNextRank(weaponId: number, { level, exp }: WeaponGrowth): number {
  const row = LevelRowOf(weaponId, level);
  return row && !row.q_top ? Math.max(0, row.q_exp - exp) : 0;
}

/** The rank and experience of a weapon after it has gained `gainedExp` experience. */
export function AddExp(weaponId: number, { level, exp }: WeaponGrowth, gainedExp: number): WeaponGrowth {
  exp += gainedExp;
  for (
    let row = LevelRowOf(weaponId, level);
    row && !row.q_top && exp >= row.q_exp;
    row = LevelRowOf(weaponId, level)
  ) {
    exp -= row.q_exp;
    level++;
  }
  return { level, exp: LevelRowOf(weaponId, level)?.q_top ? 0 : exp };
}
