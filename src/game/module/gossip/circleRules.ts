import { Q_character } from '#game/data/bean/characters';
import { Q_taijizhidian } from '#game/data/bean/timedActivities';

/** `{T:{A:V,A:V,…},T:{…}}`: the last group counts. */
export function ReadBonus(text: string | null | undefined): {
  type: number;
  pairs: [attribute: number, value: number][];
} {
  const [, type, content] = [...(text ?? '').matchAll(/(\d+):\{([^}]*)\}/g)].at(-1) ?? [];
  const pairs = (content ?? '').split(',').filter(Boolean);
  return { type: Number(type ?? 0), pairs: pairs.map((pair) => pair.split(':').map(Number) as [number, number]) };
}

/** In ten-thousandths of what one's own level gives. */
export const BonusOf = (level: number): number =>
  ReadBonus(Q_taijizhidian.Get(level)?.q_base_attack_add).pairs[0]?.[1] ?? 0;

/** What a level of the circle adds to somebody. */
export const BaseOf = (heroLevel: number): string => Q_character.Get(heroLevel)?.q_attribute ?? '';
