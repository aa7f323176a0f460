import { Q_lucky_draw, Q_lucky_draw_total } from '../../src/game/data/bean/lotteries.ts';
import { EnumLucky } from '../../src/game/module/luckydraw/enumLucky.ts';
import { type Goods, goodsText, toJson } from './cells.ts';
import { maskItemNamed } from './disguises.ts';
import { lanternPrizes } from './games.ts';
import { clothesRewards, weaponRewards } from './gear.ts';
import { gemItemId } from './gems.ts';
import { item } from './items.ts';
import { rows } from './rows.ts';

const { FIND, GODBOX, GODCOST, RECHARGEOPENDRAW, RECHARGEDRAW, GUANGWU, SPINWIN } = EnumLucky;

/** A prize of a lucky draw. `isAnnounced` announces it to all players. */
type Prize = readonly [goods: Goods, weight: number, isAnnounced?: true];

/** The wheel of fortune opens at this level. */
export const wheelLevel = 32;

/** Clockwise around the wheel. Item and count must differ: the client finds the place of a prize by them. */
const wheelPrizes: readonly Prize[] = [
  [[item.greatInsight], 50, true],
  [[item.freeGold, 5], 2400],
  [[item.forgingStone, 3], 1200],
  [[item.insight], 1300],
  [[item.bossChest], 60, true],
  [[item.smallInsight], 1700],
  [[item.freeGold, 10], 1500],
  [[item.skillBook], 800],
  [[maskItemNamed('紫衣龙王')], 5, true],
  [[item.meltingAsh, 10], 600],
  [[item.freeGold, 20], 700],
  [[item.fineForgingStone, 2], 200],
  [[item.treasureCard], 150],
  [[item.freeGold, 888], 10, true],
  [[item.revival], 300],
  [[item.expElixir], 100],
  [[item.godBox], 40, true],
  [[item.wheelCard], 200],
];

/** On the festival's drum (武林庆典), clockwise from the top. */
const drumPrizes: readonly Prize[] = [
  [[maskItemNamed('东煌剑心')], 6, true],
  [[item.greatInsight], 100, true],
  [[item.freeGold, 20], 2500],
  [[item.insight], 700],
  [[item.smallInsight], 6700],
];

/** In the box (神机匣), which costs as much as six other draws. */
const boxPrizes: readonly Prize[] = [
  [[maskItemNamed('傩面祭司')], 20, true],
  [[gemItemId(2, 5)], 40, true],
  [[item.freeGold, 888], 50, true],
  [[item.greatInsight, 2], 300, true],
  [[item.attackPill2], 80],
  [[item.lifePill2], 80],
  [[item.exchangeToken, 2], 300],
  [[item.greatInsight], 900],
  [[item.bossChest], 600],
  [[item.freeGold, 188], 600],
  [[item.divineOre, 3], 400],
  [[item.fineForgingStone, 5], 900],
  [[item.treasureCard, 4], 700],
  [[item.wheelCard, 4], 700],
  [[item.insight, 4], 2300],
  [[item.freeGold, 66], 2030],
];

/** Prizes by the type of the draw. */
export const prizesByDraw: Readonly<Record<number, readonly Prize[]>> = {
  [GODBOX]: boxPrizes,
  [GUANGWU]: drumPrizes,
  [SPINWIN]: wheelPrizes,
};

/** The prizes of a draw, in the order of its window. */
export const shownPrizes = (kind: number): Goods[] => prizesByDraw[kind].map(([prize]) => prize);

const shownPrizeRows = Object.entries(prizesByDraw).flatMap(([kind, prizes]) =>
  prizes.map(([prize, q_rate, isAnnounced], i) => ({
    q_id: Number(kind) * 100 + i,
    q_type: Number(kind),
    q_item_set: goodsText(prize),
    q_rate,
    q_level_min: 1,
    q_level_max: 999,
    q_notice: isAnnounced ? 1 : 0,
  })),
);

/** Prices of one, ten and fifty draws, in gold and in the draw's own items. */
const drawRow = (q_id: number, q_name: string, tokenId: number, price: number) => ({
  q_id,
  q_name,
  q_currency_cost: toJson([1, 10, 50].map((times) => [times, item.paidGold, price * times])),
  q_item: toJson([1, 10, 50].map((times) => [times, tokenId, times])),
});
export const draws = rows(Q_lucky_draw_total, [
  drawRow(FIND, '寻宝', item.treasureCard, 20),
  drawRow(GODBOX, '神机匣', item.godBox, 88),
  drawRow(GODCOST, '消费抽奖', item.treasureCard, 20),
  drawRow(RECHARGEOPENDRAW, '幸运抽奖', item.treasureCard, 20),
  drawRow(RECHARGEDRAW, '充值抽奖', item.treasureCard, 20),
  drawRow(GUANGWU, '武林庆典', item.treasureCard, 20),
  drawRow(SPINWIN, '鸿运轮盘', item.wheelCard, 20),
]);

/** Prizes of the treasure hunt (寻宝) and of other draws, the rarest first. Gear that depends on the job is given for the player's job. */
export const treasureHuntPrizes: readonly (readonly Goods[])[] = [
  [[item.divineArms]],
  weaponRewards(8),
  clothesRewards(7),
  [[gemItemId(2, 5)]],
  [[item.greatInsight]],
  [[item.exchangeToken, 2]],
  [[item.attackPill2]],
  [[item.lifePill2]],
  [[gemItemId(1, 3)]],
  [[item.divineOre, 5]],
  [[item.fineForgingStone, 4]],
  [[item.insight]],
  [[item.meltingAsh, 50]],
  [[item.forgingStone, 10]],
  [[item.skillBook, 3]],
  [[item.freeGold, 30]],
];

/** The window of the treasure hunt shows fourteen prizes. These aren't found there, but larger ones of their kind. */
const otherDrawPrizes: readonly number[] = [gemItemId(1, 3), item.insight];
export const shownHuntPrizes = treasureHuntPrizes.filter(([[model]]) => !otherDrawPrizes.includes(model));

export const prizes = rows(Q_lucky_draw, [
  ...[FIND, GODCOST, RECHARGEOPENDRAW, RECHARGEDRAW].flatMap((kind) =>
    (kind === RECHARGEOPENDRAW ? lanternPrizes.map((prize) => [prize]) : treasureHuntPrizes).map((treasure, i) => ({
      q_id: kind * 100 + i,
      q_type: kind,
      q_item_set: goodsText(...treasure),
      q_rate: kind === FIND && otherDrawPrizes.includes(treasure[0][0]) ? 0 : 10 * (i + 1) ** 2,
      q_level_min: 1,
      q_level_max: 999,
      q_notice: i < 4 ? 1 : 0,
    })),
  ),
  ...shownPrizeRows,
]);
