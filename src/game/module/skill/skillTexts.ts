import { UIRes } from '#engine/ui/base/uiRes';
import { Q_skill_model, Q_skill_public } from '#game/data/bean/skills';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { TextUtil } from '#game/utils/textUtil';

/** `q_index` of skills that have no level of their own. */
const innerSkillIndex = 3;

/** What the skill pages show of a skill. `level` is 0 until it is learned. */
export interface SkillDetails {
  mid: number;
  level: number;
  exp: number;
  row: Q_skill_public;
  /** The row of the current level, or of level 1 if the skill isn't learned. */
  levelRow: Q_skill_model;
  /** Null at the highest level, and for skills without a level of their own. */
  nextRow: Q_skill_model | null;
  isInner: boolean;
}

/** Returns the details of a skill that `SkillIdsAt` lists. */
export function SkillDetailsOf(mid: number): SkillDetails {
  const level = Mgr.skill.LevelOf(mid);
  const row = Q_skill_public.Get(mid)!;
  const isInner = row.q_index === innerSkillIndex;
  return {
    ...{ mid, level, row, isInner },
    exp: Mgr.skill.skillInfos.Get(mid)?.Exp() ?? 0,
    levelRow: Q_skill_model.Get(`${mid}_${level || 1}`)!,
    nextRow: isInner ? null : Mgr.skill.NextLevelRow(mid, level),
  };
}

/** Returns the icon of a passive skill: the one with its id or, if there is none, with the number in its row. */
export function PassiveSkillIcon(mid: number): string {
  const url = `other/zhujiemian/btn/skill/${mid}.png`;
  return (UIRes.IsMissing(url) && ResUrl.GetSkillIconKey(mid)) || url;
}

/** Returns the description of a skill, with the numbers of one of its levels. */
export const SkillEffectText = ({ q_desc }: Q_skill_public, { q_introduce }: Q_skill_model): string =>
  TextUtil.ConectParam(q_desc ?? '', q_introduce?.slice(1, -1).split(','));
