/** What a yuan buys, wherever gold is sold or its price is told. */
export const goldPerYuan = 500;

export const YuanOf = (gold: number): number => gold / goldPerYuan;

/** Nobody is asked for money before. */
export const firstRechargeLevel = 9;

/** From which level on the wheel of fortune turns. */
export const wheelLevel = 32;
