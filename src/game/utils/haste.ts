const most = 2;

/** Who strikes faster waits less, down to half: milliseconds that a skill rests, by his attack speed. */
export const RestOf = (cd: number, attackSpeed: number): number => cd / (Math.min(most, 1 + attackSpeed / 1000) || 1);
