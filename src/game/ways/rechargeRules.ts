/** Gold for one yuan, wherever it is sold or its price is shown. */
export const goldPerYuan = 500;

export const YuanOf = (gold: number): number => gold / goldPerYuan;

/** The game doesn't offer recharges before this level. */
export const firstRechargeLevel = 9;

/** The wheel of fortune opens at this level. */
export const wheelLevel = 32;
