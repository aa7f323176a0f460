/** Attack speed can halve a cooldown at most. */
const maxFactor = 2;

/** Cooldown of a skill in milliseconds, shortened by the attack speed. */
export const RestOf = (cd: number, attackSpeed: number): number =>
  cd / (Math.min(maxFactor, 1 + attackSpeed / 1000) || 1);
