import { list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 157, manager: 'weal' });

/** The gifts for levels that have been taken. */
export class ResUpGradeInfoToGameMessage extends received(157101, { giftId: list(VarInt) }) {}

/** The days with a login, and whose gifts have been taken. */
export class ResGetLandInfoToGameMessage extends received(157102, {
  landDay: VarInt,
  giftId: list(VarInt),
  logingiftIds: list(VarInt),
}) {}

export class ResUpGradeRewardToClinetMessage extends received(157103, { giftId: VarInt }) {}

export class ResGetLandRewardToClinetMessage extends received(157104, { giftId: VarInt }) {}

/** 0: the player may write; 1: he may not. */
export class ResFeedBackToClinetMessage extends received(157105, { submit: VarInt }) {}

/** The day of the cycle, what was paid today, and the steps whose gifts have been taken. */
export class ResFirstRechargeInfoToClientMessage extends received(157106, {
  day: VarInt,
  rechargeGold: VarInt,
  receiveAwards: list(VarInt),
}) {}

export class ReqUpGradeInfoToGameMessage extends request(157201, {}) {}

export class ReqUpGradeRewardToGameMessage extends request(157202, { giftId: VarInt }) {}

export class ReqGetLandInfoToGameMessage extends request(157203, {}) {}

/** Type 1 is the gift of the launcher. */
export class ReqGetLandRewardToGameMessage extends request(157204, { giftId: VarInt, type: VarInt }) {}

/** Satisfied from 1 to 5. */
export class ReqFeedBackToGameMessage extends request(157205, { satisfied: VarInt, context: Str }) {}

export class ReqFirstRechargeAwardToGameMessage extends request(157206, { day: VarInt, gold: VarInt }) {}
