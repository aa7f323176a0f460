import { Q_godarms_base, Q_godarms_up } from '#game/data/bean/appearance';
import { ParseUtil } from '#game/utils/parseUtil';

export const weaponCount = 4;

/** What a weapon eats, from the smallest on, and the experience in each piece. */
export const FeedsOf = (weapon: number): readonly (readonly [item: number, experience: number])[] =>
  ParseUtil.ReadJson(Q_godarms_base.Get(weapon)?.q_item_cost) ?? [];

export const SkillsOf = (weapon: number): readonly (readonly [level: number, skill: number])[] =>
  ParseUtil.ReadJson(Q_godarms_base.Get(weapon)?.q_skill_activate) ?? [];

export const LevelOf = (weapon: number, level: number): Q_godarms_up | undefined =>
  Q_godarms_up.Get(`${weapon}_${level}`);

export interface Growth {
  level: number;
  exp: number;
}

/** How much experience it still takes until the next rank: more it doesn't eat at once, and at the top nothing. */
export function Hunger(weapon: number, { level, exp }: Growth): number {
  const row = LevelOf(weapon, level);
  return row && !row.q_top ? Math.max(0, row.q_exp - exp) : 0;
}

export function Fed(weapon: number, { level, exp }: Growth, gain: number): Growth {
  exp += gain;
  for (let row = LevelOf(weapon, level); row && !row.q_top && exp >= row.q_exp; row = LevelOf(weapon, level)) {
    exp -= row.q_exp;
    level++;
  }
  return { level, exp: LevelOf(weapon, level)?.q_top ? 0 : exp };
}
