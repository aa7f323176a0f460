import { Id, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 250, manager: 'cross' });

// What servers tell each other of him; no client reads it.

export class CrossPlayerinfo extends record({
  playerId: Id,
  userId: Id,
  oldserverkey: VarInt,
  fightServerKey: VarInt,
  data: Str,
  guildname: Str,
  expand: Str,
  marriageData: Str,
}) {}

export class JoinSyncToPublicinfo extends record({ openTime: Id, serverkey: VarInt }) {}

/** Hands the player over to a battle server, whose keys go back unchanged when logging in there. */
export class ResChangeServerGameToClientMessage extends received(250101, {
  playerId: Id,
  userId: Id,
  oldserverKey: VarInt,
  fightServerKey: VarInt,
  serverIp: Str,
  serverPort: VarInt,
  serverSSLPort: VarInt,
  fighttype: VarInt,
  expand: Str,
}) {}

export class ReqLoginFightServerClientToFightMessage extends request(250201, {
  playerId: Id,
  userId: Id,
  oldserverKey: VarInt,
  fightServerKey: VarInt,
}) {}

export class ReqQuitClientToFightMessage extends request(250202, {}) {}

export class ReqEnterCrossClientToGameMessage extends request(250203, { type: VarInt }) {}
