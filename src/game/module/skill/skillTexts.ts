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

function RequireRow<T>(row: T | undefined, table: string, key: string): T {
  if (!row) throw new Error(`${table} Item can't be nil!  ${key}`);
  return row;
}

export function SkillDetailsOf(mid: number): SkillDetails {
  const skill = Mgr.skill.skillInfos.Get(mid);
  const level = skill?.FullLevel() ?? 0;
  const row = RequireRow(Q_skill_public.Get(mid), 'Q_skill_public', `mid: ${mid}`);
  const levelRow = RequireRow(
    Q_skill_model.Get(`${mid}_${level || 1}`),
    'Q_skill_model',
    `id_level: ${mid}_${level || 1}`,
  );
  const isInner = row.q_index === innerSkillIndex;
  const nextRow =
    isInner || level >= levelRow.q_max_level
      ? null
      : RequireRow(Q_skill_model.Get(`${mid}_${level + 1}`), 'Q_skill_model', `next_id_level: ${mid}_${level + 1}`);
  return { mid, level, exp: skill?.Exp() ?? 0, row, levelRow, nextRow, isInner };
}

/** Returns the icon of a passive skill, which needn't have a number of its own for it. */
export const PassiveSkillIcon = (mid: number): string =>
  ResUrl.GetSkillIconKey(mid) ?? `other/zhujiemian/btn/skill/${mid}.png`;

/** Returns the description of a skill, with the numbers of one of its levels. */
export const SkillEffectText = ({ q_desc }: Q_skill_public, { q_introduce }: Q_skill_model): string =>
  TextUtil.ConectParam(q_desc ?? '', (q_introduce ?? '').slice(1, -1).split(','));
