import { Id, list, Str, UShort, VarInt } from '#engine/net/codec';
import { BriefItemInfo, TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 167, manager: 'luckydraw', lists: UShort });

/** The prize of one draw, and the player who got it. */
export class DrawRecordInfo extends record({
  drawTime: VarInt,
  serverKey: VarInt,
  playerId: Id,
  playerName: Str,
  briefItemInfo: BriefItemInfo,
}) {}

/**
 * `discountInfo`: the discount, its start and its end. Sent unasked after each draw of type 1 or 4. Otherwise the list of
 * prizes, or the number of draws left, stays as it was until the window is opened again.
 */
export class ResLuckyDrawInfoGameToClientMessage extends received(167101, {
  storeId: VarInt,
  luckyDrawType: VarInt,
  luckyDrawNums: VarInt,
  blessValue: VarInt,
  records: list(DrawRecordInfo),
  RecordBests: list(DrawRecordInfo),
  discountInfo: list(VarInt),
}) {}

export class ResLuckyDrawResultGameToClientMessage extends received(167102, {
  items: list(TempItemInfo),
  luckyDrawType: VarInt,
}) {}

/** The player's own draws. */
export class ResShenJiBoxLuckyDrawRecordToClinetMessage extends received(167103, {
  records: list(DrawRecordInfo),
  luckyDrawType: VarInt,
}) {}

/** `ownNums` is flat: a prize pool, the draws that the player has left there, the next pool … */
export class ResLuckyDrawOwnNumsToClinetMessage extends ignored(167104, { ownNums: list(VarInt) }) {}

export class ResPrizePoolEnetrYanbaoNumToClinetMessage extends received(167105, {
  luckyDrawType: VarInt,
  prizePoolEnetrYanbaoNum: VarInt,
}) {}

/**
 * `records` are the draws of all players, `playerRecords` the player's own, `drawItems` the prizes on the wheel. Sent
 * unasked after each spin of the wheel, and when a free spin is granted. Otherwise the wheel shows the old points and
 * free spins.
 */
export class ResLuckyDrawRouletteInfoGameToClientMessage extends received(167106, {
  freeLuckyDrawNums: VarInt,
  freeLuckyDrawTime: VarInt,
  score: VarInt,
  records: list(DrawRecordInfo),
  playerRecords: list(DrawRecordInfo),
  drawItems: list(BriefItemInfo),
}) {}

/** Rewards for three in a row: how many are left, and the progress towards the next as a fraction. */
export class ResLuckDrawBatterInfoToClinetMessage extends ignored(167107, {
  remain: VarInt,
  molecule: VarInt,
  denominator: VarInt,
}) {}

export class ReqLuckyDrawInfoClientToGameMessage extends request(
  167201,
  { luckyDrawType: VarInt },
  {
    answer: ResLuckyDrawInfoGameToClientMessage,
    isAnswerTo: (request, answer) => request.luckyDrawType === answer.luckyDrawType,
  },
) {}

export class ReqLuckyDrawPerformClientToGameMessage extends request(
  167202,
  { luckyDrawType: VarInt, num: VarInt },
  {
    answer: ResLuckyDrawResultGameToClientMessage,
    isAnswerTo: (request, answer) => request.luckyDrawType === answer.luckyDrawType,
  },
) {}

/** Draws that are paid with items: `itemnum` of each `itemid`. */
export class ReqLuckyDrawPerNewformClientToGameMessage extends request(167203, {
  luckyDrawType: VarInt,
  itemid: list(Id),
  itemnum: list(VarInt),
}) {}

export class ReqLuckDrawBatterRewardToClinetMessage extends request(167204, {}) {}
