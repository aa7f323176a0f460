import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 185, manager: 'arena' });

/** An entry of the ranking: a robot (type 0) or a player (1). */
export class ArenaInfo extends record({
  playerid: Id,
  name: Str,
  level: VarInt,
  rank: VarInt,
  fightpower: VarInt,
  job: VarInt,
  type: Byte,
}) {}

/** Result 1: the challenger has won. The ranks are the player's own, before and after. */
export class ArenaReportInfo extends record({
  time: VarInt,
  srcPlayerId: Id,
  desPlayerId: Id,
  srcName: Str,
  desName: Str,
  srcLv: VarInt,
  desLv: VarInt,
  result: Byte,
  srcRank: VarInt,
  rank: VarInt,
  srcJob: Byte,
  desJob: Byte,
  destype: Byte,
}) {}

/** The opponents offered, and the player's own state. Times are seconds left; rank 0 means that the player has none. */
export class ResArenaInfosMessage extends received(185101, {
  arenaInfos: list(ArenaInfo),
  arenaReportInfos: list(ArenaReportInfo),
  rank: VarInt,
  maxTopRank: VarInt,
  joinCount: Byte,
  buyJoinCount: Byte,
  coolDown: VarInt,
  time: VarInt,
  needClearCool: Byte,
  awardRank: VarInt,
  awardState: Byte,
}) {}

/** Result 1: the player has won. */
export class ResStartArenaMessage extends received(185102, {
  result: VarInt,
  round: VarInt,
  arenaInfo: ArenaInfo,
  itemInfos: list(TempItemInfo),
}) {}

export class ResArenaTopRankRewardMessage extends ignored(185103, {
  srcTopRank: VarInt,
  desTopRank: VarInt,
  itemInfos: list(TempItemInfo),
}) {}

/** A robot's attributes. */
export class ResArenaMonsterInfoMessage extends received(185104, {
  name: Str,
  job: VarInt,
  fightpower: VarInt,
  level: VarInt,
  hp: VarInt,
  attack: VarInt,
  defence: VarInt,
  hit: VarInt,
  dodge: VarInt,
  crit: VarInt,
  antiCrit: VarInt,
}) {}

export class ResArenaCooleDownTimeMessage extends received(185105, { time: VarInt }) {}

export class ResJoinArenaCountMessage extends received(185106, { joinCount: Byte, buyJoinCount: Byte }) {}

/** The requested part of the ranking, and the length of the whole. */
export class ResArenalistToClientMessage extends received(185107, {
  meArenaInfo: ArenaInfo,
  arenaInfolist: list(ArenaInfo),
  length: VarInt,
}) {}

export class ReqArenaInfoMessage extends request(185201, {}) {}

/** The index is the challenged opponent's rank. */
export class ReqStartArenaMessage extends request(
  185202,
  { index: VarInt, personId: Id },
  { answer: ResStartArenaMessage },
) {}

export class ReqRefreshArenaMessage extends request(185203, {}) {}

export class ReqClearArenaCoolDownMessage extends request(185204, {}) {}

export class ReqBuyJoinArenaCountMessage extends request(185205, {}) {}

/** Sent without a tap after `ResArenaInfosMessage`, for each opponent of type 0. */
export class ReqArenaMonsterInfoMessage extends request(185206, { arenaId: Id }) {}

/** Sent without a tap when the client has shown a duel to its end. */
export class ReqArenaFightOverMessage extends request(185207, {}) {}

export class ReqArenaRankRewardMessage extends request(185208, {}) {}

/** Type 0 is this server's ranking, 1 that of all linked servers. */
export class ReqArenalistToGameMessage extends request(185209, { type: VarInt, start: VarInt, length: VarInt }) {}
