/** Seconds for which a defeated player can choose how to revive. */
export const timeToChoose = 15;
