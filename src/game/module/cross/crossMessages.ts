import { Id, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 250, manager: 'cross' });

// Servers exchange the next two records about a player. No client reads them.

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

/**
 * Sends the client to a battle server. The keys go back unchanged with the login there. `expand` is the id of the
 * dungeon. Sent unasked when a run on the battle server begins, and to a player who returns to one (`fighttype` 2).
 * Otherwise the player stays on the home server.
 */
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

/** Sent without a tap three seconds after `ResChangeServerGameToClientMessage`. */
export class ReqLoginFightServerClientToFightMessage extends request(250201, {
  playerId: Id,
  userId: Id,
  oldserverKey: VarInt,
  fightServerKey: VarInt,
}) {}

/**
 * Sent without a tap after a victory or a defeat on the battle server; the home server then takes the player to another
 * map.
 */
export class ReqQuitClientToFightMessage extends request(250202, {}) {}

export class ReqEnterCrossClientToGameMessage extends request(250203, { type: VarInt }) {}
