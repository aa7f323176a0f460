import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 154, manager: 'sign' });

/** The reward for a time online, in seconds. */
export class OnlineRewardInfo extends record({ timetype: VarInt, itemModelid: VarInt, itemnum: VarInt }) {}

/**
 * `signNum` is how often the player has signed in, `isSign` whether today, `signSumAward` the days of the last extra
 * reward claimed. Sent unasked after each login and at midnight. Otherwise the sign-in has no red dot until its page
 * was opened.
 */
export class ResSendSignInfoToClientMessage extends received(154101, {
  signNum: Byte,
  isSign: Byte,
  rechargeSign: Byte,
  signSumAward: Byte,
  repairNums: Byte,
}) {}

/** `mark` has a bit for each day whose reward has been claimed, from the lowest. */
export class ResSendRechargeSignInfoToClientMessage extends ignored(154102, {
  mark: VarInt,
  allRechargeDays: Byte,
}) {}

/** The seconds online today, and the rewards claimed for them. */
export class ResOnlineRewardsToClientMessage extends received(154104, {
  onlinetime: VarInt,
  infos: list(OnlineRewardInfo),
}) {}

export class ResExtractRewardToClientMessage extends received(154105, { infos: list(OnlineRewardInfo) }) {}

export class ResActivityOffLineToClientMessage extends ignored(154106, { offLineTime: VarInt, awardState: VarInt }) {}

/** `type` 1 requests the days with a recharge. */
export class ReqSignInfoToGameMessage extends request(154201, { type: Byte }) {}

/** `type` 0 signs in for the day `signNum`, 1 claims the extra reward for `signNum` days, 2 signs in once more. */
export class ReqSignToGameMessage extends request(154202, { type: Byte, signNum: Byte }) {}

export class ReqRepairSignToGameMessage extends request(154203, {}) {}

export class ReqRechargeSignToGameMessage extends request(154204, { signDay: Byte }) {}

export class ReqGetOnlineRewardsToGameMessage extends request(154206, { time: VarInt }) {}

/** Sent without a tap after each `ResExtractRewardToClientMessage`. */
export class ReqOpenOnlineRewardsToGameMessage extends request(154207, {}) {}

/** `type` 1: experience, 2: gold, 3: items. */
export class ReqGetActivityOffLineRewardsToGameMessage extends request(154208, { type: Byte }) {}
