import type { Goods } from './cells.ts';
import { item } from './items.ts';
import { lastPeak, peakRewards, trialRewards } from './swordTrial.ts';

const { freeGold, merit, exchangeToken, divineOre, devotion, prestige, meltingAsh, bossChest } = item;

/** Adds up several lists of goods, each given so many times. */
export function sumOfGoods(...multiples: readonly (readonly [times: number, goods: readonly Goods[]])[]): Goods[] {
  const sums = new Map<number, number>();
  for (const [times, goods] of multiples)
    for (const [model, num = 1] of goods) sums.set(model, (sums.get(model) ?? 0) + times * num);
  return [...sums];
}

// Rewards of timed events, for their rules and for all pages that show them.

/** For the winners of a city war, and for fighters at the sword casting. */
export const warReward: readonly Goods[] = [[freeGold, 10], [merit, 60], [exchangeToken], [divineOre, 2]];

/** The siege (守卫京城): for each beaten wave, and for the victory. */
export const siegeRewards: Record<'wave' | 'saved', readonly Goods[]> = {
  wave: [[merit, 5]],
  saved: [[freeGold, 10], [merit, 30], [exchangeToken], [divineOre, 2]],
};
export const siegeWaveCount = 6;

/** The chest contest (掌门斗宝): in each chest, and also in the last one of the day. */
export const chestRewards: Record<'each' | 'last', readonly Goods[]> = {
  each: [[freeGold], [merit, 6]],
  last: [[exchangeToken], [divineOre, 2]],
};
export const maxChestsPerDay = 10;

/** The guild quiz: the number of questions, gold for each right answer, and guild contribution for taking part. */
export const quizRewards = { questionCount: 10, goldPerAnswer: 5, contribution: 50 };

/** The guild's boss. It is the source of refining stones. */
export const guildBossReward: readonly Goods[] = [
  [item.guildGift],
  [item.lifeRefiner],
  [item.attackRefiner],
  [item.defenceRefiner],
];
export const escortReward: readonly Goods[] = [[merit, 30]];
export const raidReward: readonly Goods[] = [[exchangeToken], [prestige, 25], [meltingAsh, 20]];

/**
 * Bosses a day that pay a player, players with the most damage who get more, and levels above a boss that get nothing.
 */
export const bossRules = { rewardedPerDay: 10, topPlayerCount: 3, maxLevelsAbove: 20 };

/**
 * For any damage to a boss, for the most damage, and for the last hit. World bosses pay more than those of the valleys.
 */
export const bossRewards: Record<'field' | 'elsewhere', Record<'part' | 'best' | 'last', readonly Goods[]>> = {
  field: {
    part: [
      [freeGold, 3],
      [merit, 10],
    ],
    best: [[freeGold, 2]],
    last: [[bossChest]],
  },
  elsewhere: { part: [[freeGold], [merit, 5]], best: [[freeGold]], last: [[bossChest]] },
};
const maxBossReward = ({ part, best, last }: (typeof bossRewards)['field']) =>
  sumOfGoods([1, last], [1, part], [1, best]);

/** The most that each event can pay, besides experience. */
export const maxEventRewards = {
  raids: sumOfGoods([2, raidReward]),
  quiz: [
    [freeGold, quizRewards.questionCount * quizRewards.goldPerAnswer],
    [devotion, quizRewards.contribution],
  ],
  siege: sumOfGoods([1, siegeRewards.saved], [siegeWaveCount, siegeRewards.wave]),
  trial: sumOfGoods([1, trialRewards], [lastPeak - 1, peakRewards[0]]),
  escort: sumOfGoods([2, escortReward]),
  war: warReward,
  fieldBoss: maxBossReward(bossRewards.field),
  valleyBoss: maxBossReward(bossRewards.elsewhere),
  chests: sumOfGoods([maxChestsPerDay, chestRewards.each], [1, chestRewards.last]),
  guildBoss: guildBossReward,
} satisfies Record<string, readonly Goods[]>;
