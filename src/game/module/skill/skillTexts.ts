import { Q_skill_model, Q_skill_public } from '#game/data/bean/skills';
import { Mgr } from '#game/main/mgr';
import { TextUtil } from '#game/utils/textUtil';

const inner = 3;

/** All that a page says of a skill; 0 for one that isn't learned. */
export interface SkillSight {
  mid: number;
  level: number;
  exp: number;
  row: Q_skill_public;
  /** Of its level, or of the first. */
  now: Q_skill_model;
  next: Q_skill_model | null;
  isInner: boolean;
}

function Need<T>(row: T | undefined, table: string, key: string): T {
  if (!row) throw new Error(`${table} Item can't be nil!  ${key}`);
  return row;
}

export function SightOf(mid: number): SkillSight {
  const skill = Mgr.skill.skillInfos.Get(mid);
  const level = skill?.FullLevel() ?? 0;
  const row = Need(Q_skill_public.Get(mid), 'Q_skill_public', `mid: ${mid}`);
  const now = Need(Q_skill_model.Get(`${mid}_${level || 1}`), 'Q_skill_model', `id_level: ${mid}_${level || 1}`);
  const isTop = level >= now.q_max_level;
  const next = isTop
    ? null
    : Need(Q_skill_model.Get(`${mid}_${level + 1}`), 'Q_skill_model', `next_id_level: ${mid}_${level + 1}`);
  return { mid, level, exp: skill?.Exp() ?? 0, row, now, next, isInner: row.q_index === inner };
}

/** The skill's words with the numbers of one of its levels. */
export const EffectOf = ({ q_desc }: Q_skill_public, { q_introduce }: Q_skill_model): string =>
  TextUtil.ConectParam(q_desc ?? '', (q_introduce ?? '').slice(1, -1).split(','));
