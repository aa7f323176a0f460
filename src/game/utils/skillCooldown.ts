/** Attack speed can halve a cooldown at most. */
const maxSpeedFactor = 2;

/** Cooldown of a skill in milliseconds, shortened by the attack speed. */
export const CooldownWithAttackSpeed = (cd: number, attackSpeed: number): number =>
  cd / (Math.min(maxSpeedFactor, 1 + attackSpeed / 1000) || 1);
