import { Q_character } from '#game/data/bean/characters';
import { Q_taijizhidian } from '#game/data/bean/timedActivities';

/** Parses `{T:{A:V,A:V,…},T:{…}}` and returns its last group. */
export function ReadBonus(text: string | null | undefined): {
  type: number;
  pairs: [attribute: number, value: number][];
} {
  const [, type, content] = [...(text ?? '').matchAll(/(\d+):\{([^}]*)\}/g)].at(-1) ?? [];
  const pairs = (content ?? '').split(',').filter(Boolean);
  return { type: Number(type ?? 0), pairs: pairs.map((pair) => pair.split(':').map(Number) as [number, number]) };
}

/** The circle's bonus at that level, in ten-thousandths of the player's basic attributes. */
export const BonusOf = (level: number): number =>
  ReadBonus(Q_taijizhidian.Get(level)?.q_base_attack_add).pairs[0]?.[1] ?? 0;

/** The basic attributes of a player of that level. */
export const BasicAttributesOf = (playerLevel: number): string => Q_character.Get(playerLevel)?.q_attribute ?? '';
