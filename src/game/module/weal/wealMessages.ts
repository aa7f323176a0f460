import { list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 157, manager: 'weal' });

/** The level rewards that have been claimed. */
export class ResUpGradeInfoToGameMessage extends received(157101, { giftId: list(VarInt) }) {}

/** The number of days with a login, and the days whose rewards have been claimed. */
export class ResGetLandInfoToGameMessage extends received(157102, {
  landDay: VarInt,
  giftId: list(VarInt),
  logingiftIds: list(VarInt),
}) {}

export class ResUpGradeRewardToClinetMessage extends received(157103, { giftId: VarInt }) {}

export class ResGetLandRewardToClinetMessage extends received(157104, { giftId: VarInt }) {}

/**
 * `submit` 0: the player can send feedback, 1: not now. Sent unasked after each login, and when the player has sent
 * feedback. Otherwise the welfare window asks for it again.
 */
export class ResFeedBackToClinetMessage extends received(157105, { submit: VarInt }) {}

/**
 * The daily first recharge, whose window no button opens: the day of the cycle, the gold recharged today, and the
 * amounts whose rewards have been claimed.
 */
export class ResFirstRechargeInfoToClientMessage extends received(157106, {
  day: VarInt,
  rechargeGold: VarInt,
  receiveAwards: list(VarInt),
}) {}

export class ReqUpGradeInfoToGameMessage extends request(157201, {}) {}

export class ReqUpGradeRewardToGameMessage extends request(157202, { giftId: VarInt }) {}

export class ReqGetLandInfoToGameMessage extends request(157203, {}) {}

/** `type` 1 claims the reward for using the launcher. */
export class ReqGetLandRewardToGameMessage extends request(157204, { giftId: VarInt, type: VarInt }) {}

/** `satisfied` is from 1 to 5. */
export class ReqFeedBackToGameMessage extends request(157205, { satisfied: VarInt, context: Str }) {}

export class ReqFirstRechargeAwardToGameMessage extends request(157206, { day: VarInt, gold: VarInt }) {}
