import { Id, list, Str, UShort, VarInt } from '#engine/net/codec';
import { BriefItemInfo, TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, unheeded, request } = protocol({ module: 167, manager: 'luckydraw', lists: UShort });

/** Who has drawn what. */
export class DrawRecordInfo extends record({
  drawTime: VarInt,
  serverKey: VarInt,
  playerId: Id,
  playerName: Str,
  briefItemInfo: BriefItemInfo,
}) {}

/** The discount comes with its start and its end. */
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

/** The player's own. */
export class ResShenJiBoxLuckyDrawRecordToClinetMessage extends received(167103, {
  records: list(DrawRecordInfo),
  luckyDrawType: VarInt,
}) {}

/** In pairs: a pool, and how often he may draw there. */
export class ResLuckyDrawOwnNumsToClinetMessage extends unheeded(167104, { ownNums: list(VarInt) }) {}

export class ResPrizePoolEnetrYanbaoNumToClinetMessage extends received(167105, {
  luckyDrawType: VarInt,
  prizePoolEnetrYanbaoNum: VarInt,
}) {}

/** Everybody's draws and the player's own, and what the wheel shows. */
export class ResLuckyDrawRouletteInfoGameToClientMessage extends received(167106, {
  freeLuckyDrawNums: VarInt,
  freeLuckyDrawTime: VarInt,
  score: VarInt,
  records: list(DrawRecordInfo),
  playerRecords: list(DrawRecordInfo),
  drawItems: list(BriefItemInfo),
}) {}

/** Rewards left for three in a row, and how near the next is. */
export class ResLuckDrawBatterInfoToClinetMessage extends unheeded(167107, {
  remain: VarInt,
  molecule: VarInt,
  denominator: VarInt,
}) {}

export class ReqLuckyDrawInfoClientToGameMessage extends request(
  167201,
  { luckyDrawType: VarInt },
  {
    answer: ResLuckyDrawInfoGameToClientMessage,
    fits: (request, answer) => request.luckyDrawType === answer.luckyDrawType,
  },
) {}

export class ReqLuckyDrawPerformClientToGameMessage extends request(
  167202,
  { luckyDrawType: VarInt, num: VarInt },
  {
    answer: ResLuckyDrawResultGameToClientMessage,
    fits: (request, answer) => request.luckyDrawType === answer.luckyDrawType,
  },
) {}

/** Paid with items, so many of each. */
export class ReqLuckyDrawPerNewformClientToGameMessage extends request(167203, {
  luckyDrawType: VarInt,
  itemid: list(Id),
  itemnum: list(VarInt),
}) {}

export class ReqLuckDrawBatterRewardToClinetMessage extends request(167204, {}) {}
