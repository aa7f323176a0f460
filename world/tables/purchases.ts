/** Gold for one yuan: what clients take for granted without a setting of the publisher. */
export const goldPerYuan = 500;

/** Gold for recharges: the server takes no money, but lends each account this much at first, and some more each day. */
export const loan = { atFirst: 5000, eachDay: 500 };

/** Recharged gold that pays one more draw of the opening's lantern (开服花灯). */
export const lanternGold = 200;

/** Amounts of gold on the recharge page. Clients ask for one by its index. */
export const rechargeTiers: readonly number[] = [500, 1000, 2500, 5000, 10_000, 15_000];

/** Recharges are offered from this level on. */
export const firstRechargeLevel = 9;

/** Amounts of the first recharge in yuan, and the product id of the first of them. */
export const firstRechargeTiers: readonly number[] = [10, 30, 100, 200];
export const firstTierId = 11;

/** The gold that must be recharged for the reward of the first recharge. */
export const firstRechargeGold = firstRechargeTiers[0] * goldPerYuan;
