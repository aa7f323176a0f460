import { list, UShort, VarInt } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';
import {
  ActivityBriefInfo,
  ActivityDetailedInfo,
  GradeTebateActivityInfos,
  GradeTebateInfo,
} from './dailyactivityRecords';

const { received, request } = protocol({ module: 130, manager: 'dailyactivity', lists: UShort });

/**
 * Sent unasked after each login, and when a promotion begins, ends or changes its status. Otherwise no promotion has a
 * button, and nobody can recharge until the next level or day.
 */
export class ResActivitiesBriefInfoMessage extends received(130101, { activityBriefInfos: list(ActivityBriefInfo) }) {}

export class ResActivityDetailedInfoMessage extends received(130102, {
  activityDetailedInfo: list(ActivityDetailedInfo),
}) {}

/**
 * `result` above 0: the reward has been taken. Sent unasked after each claim and each exchange in a promotion.
 * Otherwise the row can still be tapped.
 */
export class ResActivityGetRewardResultInfoMessage extends received(130103, {
  result: VarInt,
  activityDetailedInfo: ActivityDetailedInfo,
}) {}

/** A new day has begun. Sent unasked when a new day begins. Otherwise the promotions of the day before stay. */
export class ResDailyActivitiesRefreshMessage extends received(130104, {}) {}

/**
 * Sent unasked after each login, each payment and each claim. Otherwise all steps of recharges count as not reached,
 * and all offers promise the double.
 */
export class ResGradeTebateInfoToClinetMessage extends received(130105, { gradeTebateInfos: list(GradeTebateInfo) }) {}

/**
 * Sent unasked after each login: the steps of all promotions that have some, among them the offers of gold. Otherwise
 * the recharge page is empty, and nobody can pay.
 */
export class ResGradeTebateActivityInfoToClinetMessage extends received(130106, {
  gradeTebateActivityInfos: list(GradeTebateActivityInfos),
}) {}

/**
 * `indexs` are the smashed eggs, `indexReward` their prizes, `surplusNum` how many the player can still smash. Sent
 * unasked after each smashed egg. Otherwise the page shows the old number of hammers, and no new eggs.
 */
export class ResSmashEggActivitiesInfoMessage extends received(130111, {
  indexs: list(VarInt),
  indexReward: list(TempItemInfo),
  surplusNum: VarInt,
  totalNum: VarInt,
}) {}

export class ResSmashEggResultInfoMessage extends received(130112, { indexs: VarInt, reward: TempItemInfo }) {}

export class ReqDailyActivitiesBriefInfoMessage extends request(130201, {}) {}

/** Sent without a tap after each `ResActivitiesBriefInfoMessage`. */
export class ReqDailyActivitiesDetailedInfoMessage extends request(
  130202,
  { activityId: list(VarInt) },
  {
    answer: ResActivityDetailedInfoMessage,
    isAnswerTo: ({ activityId }, { activityDetailedInfo }) =>
      activityDetailedInfo.every(({ baseInfo }) => activityId.includes(baseInfo.activityId)),
  },
) {}

export class ReqDailyActivitiesGetRewardMessage extends request(130203, { activityId: VarInt, times: VarInt }) {}

/** Makes up for a day without a recharge. */
export class ReqDailyRechargeActivitiesBuQianMessage extends request(130204, { activityId: VarInt }) {}

export class ReqGradeTebateGetRewardToGameMessage extends request(130205, { gold: VarInt, actId: VarInt }) {}

/** `actId` 0 requests all. */
export class ReqGradeTebateActivityToGameMessage extends request(130206, { actId: VarInt }) {}

export class ReqSmashEggToGameMessage extends request(
  130211,
  { index: VarInt },
  {
    answer: ResSmashEggResultInfoMessage,
    isAnswerTo: ({ index }, { indexs }) => index === indexs,
  },
) {}

export class ReqSmashEggInfoToGameMessage extends request(130212, {}) {}
