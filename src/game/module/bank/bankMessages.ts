import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, ignored, request } = protocol({ module: 134, manager: 'bank' });

/**
 * The investment by month. `buyMonthTime`: day of the purchase, counted from 1970, or 0. `flage`: has a bit for each
 * day that was paid back, the lowest for the first day.
 */
export class ResBankMonthInfoToClientMessage extends received(134101, { buyMonthTime: VarInt, flage: VarInt }) {}

/**
 * The investment by level. `buyLevelGold`: price paid, or 0. `levels` and `getLevelGold`: levels that were paid back,
 * and the amount of each.
 */
export class ResBankLevelInfoToClientMessage extends received(134102, {
  buyLevelGold: VarInt,
  levels: list(VarInt),
  getLevelGold: list(VarInt),
}) {}

/** The advanced investment: the days left; -1 is for ever. */
export class ResBankAdvanceInfoToClientMessage extends ignored(134103, { isGet: Byte, advanceRemianTime: VarInt }) {}

/** The investment plan. `indexDay`: its current day, 0 before the purchase. `getRwardNum`: number of claimed days. */
export class ResBankWeekInfoToClientMessage extends received(134104, { indexDay: VarInt, getRwardNum: VarInt }) {}

/** Type 1 is the investment by level, 2 by month, 3 the advanced one, 4 the plan for a week. */
export class ReqBankInfoToGameMessage extends request(134201, { type: Byte }) {}

export class ReqBankBuyMonthToGameMessage extends request(134202, {}) {}

/** Claims a day's reward; the first day is 0. */
export class ReqBankMonthAwardToGameMessage extends request(134203, { day: VarInt }) {}

export class ReqBankBuyLevelToGameMessage extends request(134204, { gold: VarInt }) {}

export class ReqBankLevelAwardToGameMessage extends request(134205, { level: VarInt }) {}

export class ReqBankBuyAdvanceToGameMessage extends request(134206, {}) {}

export class ReqBankAdvanceAwardToGameMessage extends request(134207, {}) {}

export class ReqBankBuyWeekToGameMessage extends request(134208, {}) {}

export class ReqBankWeekAwardToGameMessage extends request(134209, {}) {}
