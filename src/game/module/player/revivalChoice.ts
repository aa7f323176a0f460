/** Seconds for which a defeated player can choose how to revive. */
export const revivalChoiceSeconds = 15;
