import type { Attributes, attribute } from './cells.ts';
import { tidy } from './rows.ts';

/** How strong things are at a level. Characters, monsters, equipment and rewards all follow these curves. */

export const highestLevel = 100;

/** The first levels take minutes, the last ones days. */
export const experience = (level: number): number => tidy(60 * level ** 2 * 1.06 ** level + 60 * level);

/** About what one kill is worth: a level takes a dozen kills at first, some hundreds later. */
export const experienceOfKill = (level: number): number => tidy(experience(level) / (10 + 3 * level));

/** What the character has of himself, without anything worn. */
export const body = (level: number): Attributes => ({
  attack: 36 + 9 * level + 0.12 * level ** 2,
  defence: 14 + 5 * level + 0.06 * level ** 2,
  crit: 4 + 2 * level,
  antiCrit: 2 + 1.4 * level,
  dodge: 4 + 1.6 * level,
  hit: 10 + 2.4 * level,
  life: 420 + 110 * level + 2.2 * level ** 2,
});

/** What an ordinary monster is made of: one falls to half a dozen blows, and takes a twentieth of one's life with it. */
export const lifeOfMonster = (level: number): number => 5 * (body(level).attack ?? 0);
export const attackOfMonster = (level: number): number => 0.045 * (body(level).life ?? 0) + (body(level).defence ?? 0);
export const defenceOfMonster = (level: number): number => 0.5 * (body(level).defence ?? 0);

/** Fight power for one point of each. */
export const worth: Attributes = {
  attack: 10,
  defence: 8,
  crit: 6,
  antiCrit: 6,
  dodge: 6,
  hit: 6,
  life: 0.5,
  holyDamage: 12,
  damageBonus: 20,
  damageReduce: 20,
  recovery: 4,
  critDamage: 10,
  critReduce: 10,
};

export const fightPower = (values: Attributes): number =>
  Object.keys(values).reduce((sum, name) => {
    const key = name as keyof typeof attribute;
    return sum + (values[key] ?? 0) * (worth[key] ?? 0);
  }, 0);
