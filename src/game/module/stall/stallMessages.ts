import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 142, manager: 'stall' });

/** A listing. `gold` is the price for all of its items together. */
export class StallGoodsInfo extends record({
  playerId: Id,
  playerName: Str,
  goodsIndex: VarInt,
  gold: VarInt,
  time: Id,
  iteminfo: ItemInfo,
}) {}

export class StallInfo extends record({
  playerId: Id,
  playerName: Str,
  stallName: Str,
  stallIndex: VarInt,
  stallgoodsinfo: list(StallGoodsInfo),
}) {}

/** `type` 0: the player has sold, 1: the player has bought. */
export class StallLogInfo extends record({
  playerId: Id,
  name: Str,
  type: Byte,
  time: VarInt,
  gold: VarInt,
  exp: VarInt,
  taxGold: VarInt,
  iteminfo: ItemInfo,
}) {}

/** Prices for one item: the three lowest listings, and the last sale. */
export class StallItemPriceInfo extends record({ minPrices: list(VarInt), lastPrice: VarInt }) {}

/** `searchType` of `ResStallGoodsMessage`. */
export const searchTypes = { name: 1, category: 2 } as const;

/**
 * `searchType` 2 answers `ReqStallGoodsOpenMessage`, whatever the types are; 1 answers a search. Send the listings with
 * the lowest price per item first: the client shows them as received.
 */
export class ResStallGoodsMessage extends received(142101, {
  maxType: VarInt,
  minType: VarInt,
  indexStart: VarInt,
  indexEnd: VarInt,
  searchType: Byte,
  stallGoodsInfoList: list(StallGoodsInfo),
}) {}

/**
 * Sent unasked after a listing, its withdrawal and its sale. Otherwise the player's listings stay as they were until
 * their page is opened again.
 */
export class ResStallInfoMessage extends received(142102, { stallInfo: StallInfo }) {}

export class ResChangeStallNameMessage extends ignored(142103, { name: Str, status: Byte }) {}

export class ResStallGoodsSearchMessage extends received(142104, { stallGoodsInfoList: list(StallGoodsInfo) }) {}

export class ResLookStallLogMessage extends received(142105, { stallLogList: list(StallLogInfo) }) {}

export class ResStallItemPriceMessage extends received(142106, { stallItemPriceInfo: StallItemPriceInfo }) {}

export class ReqStallGoodsOpenMessage extends request(
  142201,
  { maxType: VarInt, minType: VarInt, indexStart: VarInt, indexEnd: VarInt },
  {
    answer: ResStallGoodsMessage,
    isAnswerTo: (request, answer) =>
      answer.searchType === searchTypes.category &&
      request.maxType === answer.maxType &&
      request.minType === answer.minType,
  },
) {}

export class ReqStallInfoMessage extends request(142202, { playerId: Id }) {}

export class ReqStallADDGoodsMessage extends request(142203, { goodsId: Id, gold: VarInt, num: VarInt }) {}

export class ReqStallDeleteGoodsMessage extends request(142204, { goodsId: Id }) {}

export class ReqStallChangeGoodsMessage extends request(142205, {
  goodsId: Id,
  oldGold: VarInt,
  oldNum: VarInt,
  newGold: VarInt,
}) {}

/** Price and number as the player has seen them. The server refuses if the listing has changed. */
export class ReqStallBuyMessage extends request(142206, {
  playerId: Id,
  goodsIndex: VarInt,
  gold: VarInt,
  num: VarInt,
  goodsId: Id,
}) {}

export class ReqChangeStallNameMessage extends request(142207, { name: Str }) {}

export class ReqStallSearchMessage extends request(
  142208,
  { goodsName: Str, isDefaultSearch: Byte },
  { answer: ResStallGoodsMessage, isAnswerTo: (_, { searchType }) => searchType === searchTypes.name },
) {}

export class ReqLookStallLogMessage extends request(142209, {}) {}

export class ReqStallItemPriceMessage extends request(
  142210,
  { modelId: VarInt },
  { answer: ResStallItemPriceMessage },
) {}
