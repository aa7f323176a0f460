import type { Attributes, attributeIds } from './cells.ts';
import { roundToThreeDigits } from './rows.ts';

// How strong things are at a level. Roles, monsters, gear and rewards all follow these curves.

export const highestLevel = 100;

/**
 * A factor for what players gain each day beside hunting, from the tower to the bosses: from level 43 to 46 it grows to
 * 1.4. By then they have all of it, and are strong enough to be quick.
 */
const dailyIncomeFactor = (level: number): number => 1 + 0.1 * Math.min(4, Math.max(0, level - 42));

/** A factor for the kills that a level takes: the first levels take minutes, the last ones weeks. */
const killFactor = (level: number): number => (1 + (level / 22.5) ** 2.3) * dailyIncomeFactor(level);

export const experienceForLevel = (level: number): number =>
  roundToThreeDigits((60 * level ** 2 * 1.06 ** level + 60 * level) * killFactor(level));

/** Kills for a level without quests. The first ten levels take half an hour, forty an evening or two. */
const killsOfLevel = (level: number): number => (8 + 2 * level + 0.3 * level ** 1.78) * killFactor(level);
export const experienceOfKill = (level: number): number =>
  roundToThreeDigits(experienceForLevel(level) / killsOfLevel(level));

/** The experience of so many minutes of hunting at a level. Rewards are measured by it. */
export const huntingExperience = (level: number, minutes: number): number =>
  roundToThreeDigits(20 * minutes * experienceOfKill(level));

/** Combat power in thousands that dungeons may ask for at the levels 20, 30 and so on up to 100. */
const expectedPowers = [14, 28, 55, 95, 155, 235, 330, 440, 570];
export function expectedPowerAt(level: number): number {
  const place = Math.min(expectedPowers.length - 1.001, Math.max(0, level / 10 - 2));
  const [low, high] = expectedPowers.slice(Math.floor(place));
  return roundToThreeDigits(1000 * (low + (high - low) * (place % 1)));
}

/** Basic attributes of a role, without gear. */
export const basicAttributesAt = (level: number): Attributes => ({
  attack: 36 + 9 * level + 0.12 * level ** 2,
  defence: 14 + 5 * level + 0.06 * level ** 2,
  crit: 4 + 2 * level,
  antiCrit: 2 + 1.4 * level,
  dodge: 4 + 1.6 * level,
  hit: 10 + 2.4 * level,
  life: 420 + 110 * level + 2.2 * level ** 2,
});

/** How many times as strong gems, growth lines and looks make a role of that level. */
const gearFactor = (level: number): number => 1 + Math.max(0, level - 20) / 28;

/**
 * Attributes of an ordinary monster. A player who has used what the level offers kills a monster of that level with
 * three attacks, and loses at most a hundredth of the HP by each of its attacks.
 */
export const monsterHpAt = (level: number): number =>
  (3.5 + 0.3 * Math.min(level, 20)) * (basicAttributesAt(level).attack ?? 0) * gearFactor(level);
export const monsterAttackAt = (level: number): number =>
  (0.027 * (basicAttributesAt(level).life ?? 0) + 0.7 * (basicAttributesAt(level).defence ?? 0)) *
  gearFactor(level) ** 0.6;
export const monsterDefenceAt = (level: number): number =>
  0.5 * (basicAttributesAt(level).defence ?? 0) * gearFactor(level);

/** Combat power for one point of each attribute. */
export const powerPerPoint: Attributes = {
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

export const combatPowerOf = (values: Attributes): number =>
  Object.keys(values).reduce((sum, name) => {
    const key = name as keyof typeof attributeIds;
    return sum + (values[key] ?? 0) * (powerPerPoint[key] ?? 0);
  }, 0);
