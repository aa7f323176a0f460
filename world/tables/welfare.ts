import {
  Q_online,
  Q_play_freely,
  Q_seven_land,
  Q_sign,
  Q_special,
  Q_upgrade,
  Q_vip,
} from '../../src/game/data/bean/vip.ts';
import { Q_first_charge, Q_investment } from '../../src/game/data/bean/welfare.ts';
import { valleys } from '../../src/game/data/mapKinds.ts';
import { minFreeTalkVip } from '../../src/game/module/chat/chatChannel.ts';
import { extraRewardDays } from '../../src/game/module/sign/signRules.ts';
import { attributeText, type Goods, goodsText, toJson } from './cells.ts';
import { maskItemId } from './disguises.ts';
import { gearItemId } from './gear.ts';
import { gemItemId } from './gems.ts';
import { lineMaterial } from './growthLines.ts';
import { item } from './items.ts';
import { range, roundToThreeDigits, rows } from './rows.ts';
import { treasuries } from './zones.ts';

const maxVipLevel = 12;
/** The market's tax in percent: usually, and from a VIP level on. */
const tax = { usualPercent: 20, vipPercent: 10, fromVipLevel: 2 };
/** In hours: a longer time away gives no more offline experience. */
export const maxOfflineHours = 12;
/** How many times offline experience can be claimed, from a VIP level on: [VIP level, factor]. */
export const offlineFactors = [
  [0, 1],
  [1, 2],
  [4, 3],
] as const;
/** From this VIP level on, players own the light wings. */
export const ownWingsVipLevel = 3;
/** VIP experience for each day with a login. */
const vipExperiencePerDay = 10;

/** Green for texts on paper, where the usual one is too bright. */
const greenText = (text: string | number) => `<font color='#4c7d3a'>${text}</font>`;

/** Texts for what a VIP level gives besides its gift packs. */
function privilegeTextsOf(level: number): string[] {
  const { attack, life } = vipAttributes(level);
  const [, times] = offlineFactors.findLast(([from]) => from <= level)!;
  const openTreasuries = treasuries.filter(({ vip }) => vip <= level).map(({ name }) => name);
  const freeValleyCount = valleys.filter(({ freeFromVip }) => freeFromVip <= level).length;
  return [
    `击败敌人经验增加${greenText(`${2 * level}%`)}`,
    `攻击增加${greenText(attack)}，生命增加${greenText(life)}`,
    `离线经验可领${greenText(`${times}倍`)}`,
    `每日可入${greenText(openTreasuries.join('、'))}`,
    ...(level >= tax.fromVipLevel ? [`摆摊税率降至${greenText(`${tax.vipPercent}%`)}`] : []),
    ...(level >= ownWingsVipLevel ? [`光羽永久归你所有${level >= minFreeTalkVip ? '，聊天不限等级' : ''}`] : []),
    ...(freeValleyCount ? [`恶人谷${freeValleyCount > 1 ? '两层' : '第一层'}免费进入`] : []),
    `每日到访，贵宾经验增加${greenText(vipExperiencePerDay)}`,
  ];
}
export const vipAttributes = (level: number) => ({ attack: 15 * level, life: 200 * level });

/** With the daily credit, players reach level 8 after eleven weeks, and the last one after a year. */
export const vips = rows(
  Q_vip,
  range(1, maxVipLevel).map((level) => ({
    q_level: level,
    q_exp: roundToThreeDigits(60 * 2.1 ** Math.min(2, level - 1) * 1.45 ** Math.max(0, level - 3)),
    q_exp_free: vipExperiencePerDay,
    q_deal_tax_rate: level < tax.fromVipLevel ? tax.usualPercent : tax.vipPercent,
    q_sign_reward_multiple: 1,
    q_exp_monster: 200 * level,
    q_crest: Math.ceil(level / 4),
    q_talk: level > 8 ? 2 : level > 4 ? 1 : 0,
    q_vip_week_reward: item.vipGift,
    q_vip_week_num: level,
    q_vip_once_reward: goodsText(
      [item.vipGift],
      [item.freeGold, 50 * level],
      [item.insight, level],
      [gemItemId(2, Math.min(6, level))],
    ),
    q_attribute: attributeText(vipAttributes(level)),
    q_introduce_name: `贵宾${level}级`,
    q_introduce: privilegeTextsOf(level).join('\r'),
  })),
);

const signInRewards: readonly Goods[] = [
  [item.freeGold, 18],
  [item.healing, 20],
  [item.forgingStone, 10],
  [item.smallInsight, 2],
  [item.skillBook, 3],
  [lineMaterial(1), 5],
  [item.insight, 1],
];
/** Gold for a number of sign-ins. */
const extraGoldBySignIns = new Map<number, number>([30, 50, 80, 120, 200].map((gold, i) => [extraRewardDays[i], gold]));
export const signIns = rows(
  Q_sign,
  range(1, 30).map((day) => ({
    q_day: day,
    q_reward_single:
      day % 10 === 0 ? goodsText([item.godBox]) : goodsText(signInRewards[(day - 1) % signInRewards.length]),
    q_vip: day % 3 === 0 ? Math.ceil(day / 6) : 0,
    q_reward_total: extraGoldBySignIns.has(day) ? goodsText([item.freeGold, extraGoldBySignIns.get(day)!]) : null,
  })),
);

const sevenDayRewards: readonly (readonly Goods[])[] = [
  // The only piece of its grade that the main quest doesn't give.
  [[gearItemId(2, 9)], [item.freeGold, 50]],
  [[maskItemId(8)], [lineMaterial(1), 10], [item.freeGold, 20]],
  [
    [item.insight, 2],
    [item.forgingStone, 30],
  ],
  // For later: foes leave what players can wear on the fourth day.
  [[gearItemId(6, 8)], [gearItemId(6, 9)]],
  [[maskItemId(10)], [lineMaterial(2), 10], [item.skillBook, 10]],
  [[gemItemId(2, 3)], [gemItemId(1, 3)], [gemItemId(3, 3)]],
  [[maskItemId(18)], [item.divineArms], [item.greatInsight], [item.freeGold, 100]],
];
export const sevenLogins = rows(
  Q_seven_land,
  sevenDayRewards.map((rewards, i) => ({
    q_id: i + 1,
    q_reward: goodsText(...rewards),
    q_reward_register: goodsText([item.freeGold, 20]),
  })),
);

export const onlineGifts = rows(Q_online, [
  { q_id: 300, q_show: '5分钟', q_reward: goodsText([item.healing, 20]) },
  { q_id: 1800, q_show: '30分钟', q_reward: goodsText([item.forgingStone, 10]) },
  { q_id: 3600, q_show: '1小时', q_reward: goodsText([item.smallInsight, 2]) },
  { q_id: 7200, q_show: '2小时', q_reward: goodsText([item.freeGold, 10]) },
]);

/** Rewards for levels. Claims are saved by these ids: a new level takes the next free id. */
// biome-ignore format: four gifts a line
const giftLevels: readonly (readonly [id: number, level: number])[] = [
  [1, 5], [2, 8], [3, 10], [4, 15],
  [5, 20], [6, 25], [7, 30], [8, 35],
  [9, 40], [10, 45], [11, 50], [12, 55],
  [13, 60], [14, 70], [15, 80], [16, 90],
];
export const levelGifts = rows(
  Q_upgrade,
  giftLevels.map(([id, level], i) => ({
    q_id: id,
    q_level: level,
    q_reward: goodsText(
      ...(level % 10 ? [] : [[item.levelGift] as const]),
      [item.freeGold, 2 * level],
      level < 10 ? [item.healing, 10] : [item.forgingStone, roundToThreeDigits(level / 2)],
      ...(level < 15 ? [] : [[lineMaterial(1), 2 + Math.floor(i / 2)] as const]),
    ),
  })),
);

// The month card (月卡) returns its price at once, and gives some gold every day.

export const cardDays = 30;
export const cardPrice = 300;
export const monthCard = rows(
  Q_play_freely,
  range(0, cardDays).map((day) => ({ q_level: day, q_reward: goodsText([item.freeGold, day ? 10 : cardPrice]) })),
);

const privilegeCards = [
  { name: '逍遥卡', price: 5000, attributes: { attack: 80, life: 1000, expBonus: 500 }, gift: item.insight },
  { name: '侠客卡', price: 15_000, attributes: { attack: 200, life: 2600, damageReduce: 100 }, gift: item.godBox },
  { name: '宗师卡', price: 30_000, attributes: { attack: 420, life: 5200, damageBonus: 150 }, gift: item.greatInsight },
];
const dailyGoldByCard = [40, 80, 150];
export const allCardsPrice = 40_000;
export const privileges = rows(
  Q_special,
  privilegeCards.map(({ name, price, attributes, gift }, i) => ({
    q_id: i + 1,
    q_name: name,
    q_value: price,
    q_time: 30,
    q_gift: goodsText([gift], [item.freeGold, dailyGoldByCard[i]]),
    q_attribute: attributeText(attributes),
  })),
);

export const firstCharges = rows(
  Q_first_charge,
  range(1, 7).map((day) => ({
    q_id: day,
    q_recharge: toJson([60, 300, 980]),
    q_reward: `[${[1, 3, 8].map((factor) => goodsText([item.freeGold, 60 * factor], [item.forgingStone, 20 * factor], [lineMaterial(2), 5 * factor])).join()}]`,
  })),
);

export const investments = rows(
  Q_investment,
  range(2, 10).map((tens) => ({
    q_level: tens * 10,
    q_reward: toJson([50 * tens + 50]),
    q_introduce: `达到<font color='#00c957'>${tens * 10}级</font>可领取`,
  })),
);

/** Price in gold of the investment plan (投资计划), which pays gold back on seven days. */
export const investmentPrice = 200;
const investmentGoldByDay = [20, 30, 40, 50, 60, 80, 120];
export const totalInvestmentGold = investmentGoldByDay.reduce((sum, gold) => sum + gold);
export const investmentRewardsByDay: readonly (readonly Goods[])[] = investmentGoldByDay.map((gold) => [
  [item.freeGold, gold],
]);
