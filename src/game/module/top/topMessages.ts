import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 141, manager: 'top' });

/** `rank` counts from 0 and is negative for players outside the ranking. `param` is the ranked value. */
export class TopInfo extends record({
  playerid: Id,
  playername: Str,
  guildname: Str,
  job: Byte,
  rank: VarInt,
  toptype: VarInt,
  param: VarInt,
  otherParamList: list(Id),
  drumelDomain: VarInt,
  drumelVip: VarInt,
  viplevel: VarInt,
}) {}

/**
 * The player's own place and a part of the ranking. `length` is that of the whole ranking. `type` 1 answers a search.
 */
export class ResToplistToClientMessage extends received(141101, {
  meTopInfo: TopInfo,
  topInfolist: list(TopInfo),
  type: Byte,
  length: VarInt,
}) {}

/** `totaltype` 0: this server, 1: cross-server. */
export class ReqToplistToGameMessage extends request(
  141201,
  {
    totaltype: VarInt,
    toptype: VarInt,
    start: VarInt,
    length: VarInt,
    type: Byte,
  },
  {
    answer: ResToplistToClientMessage,
    // The entry of a player outside the ranking may be empty.
    isAnswerTo: ({ toptype }, { meTopInfo, topInfolist }) =>
      [0, toptype].includes(meTopInfo.toptype || (topInfolist.at(0)?.toptype ?? 0)),
  },
) {}

export class ReqTopSearchToGameMessage extends request(141203, { toptype: VarInt, name: Str, totaltype: VarInt }) {}
