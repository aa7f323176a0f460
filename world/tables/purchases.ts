import { goldPerYuan } from '../../src/game/ways/rechargeRules.ts';

/** This world takes no money: the house lends so much at first, and a little more each day. */
export const loan = { atFirst: 5000, eachDay: 500 };

/** So much recharged gold lights the opening’s lantern once more. */
export const lanternGold = 200;

/** The sums of gold on the recharge page; a client asks for one by its place. */
export const tiers: readonly number[] = [500, 1000, 2500, 5000, 10_000, 15_000];

/** Those of the first recharge, in yuan, and the number of the first. */
export const firstTiers: readonly number[] = [10, 30, 100, 200];
export const firstTier = 11;

/** What is reached with the first recharge. */
export const firstGoal = firstTiers[0] * goldPerYuan;
