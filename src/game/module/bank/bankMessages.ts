import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, unheeded, request } = protocol({ module: 134, manager: 'bank' });

/** The day of the purchase, counted from 1970, or 0; and a bit for each day paid back, from the lowest. */
export class ResBankMonthInfoToClientMessage extends received(134101, { buyMonthTime: VarInt, flage: VarInt }) {}

/** What has been paid in, or 0; and the levels paid back, with how much for each. */
export class ResBankLevelInfoToClientMessage extends received(134102, {
  buyLevelGold: VarInt,
  levels: list(VarInt),
  getLevelGold: list(VarInt),
}) {}

/** Days left; -1 is for ever. */
export class ResBankAdvanceInfoToClientMessage extends unheeded(134103, { isGet: Byte, advanceRemianTime: VarInt }) {}

/** The day of the plan, or 0; and how many of its days have been taken. */
export class ResBankWeekInfoToClientMessage extends received(134104, { indexDay: VarInt, getRwardNum: VarInt }) {}

/** 1 by level, 2 by month, 3 advanced, 4 by week. */
export class ReqBankInfoToGameMessage extends request(134201, { type: Byte }) {}

export class ReqBankBuyMonthToGameMessage extends request(134202, {}) {}

/** The first day is 0. */
export class ReqBankMonthAwardToGameMessage extends request(134203, { day: VarInt }) {}

export class ReqBankBuyLevelToGameMessage extends request(134204, { gold: VarInt }) {}

export class ReqBankLevelAwardToGameMessage extends request(134205, { level: VarInt }) {}

export class ReqBankBuyAdvanceToGameMessage extends request(134206, {}) {}

export class ReqBankAdvanceAwardToGameMessage extends request(134207, {}) {}

export class ReqBankBuyWeekToGameMessage extends request(134208, {}) {}

export class ReqBankWeekAwardToGameMessage extends request(134209, {}) {}
