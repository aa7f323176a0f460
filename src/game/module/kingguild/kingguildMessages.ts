import { Id, list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 131, manager: 'kingguild' });

export class Killtopinfo extends record({ playerid: Id, name: Str, killnum: VarInt }) {}

/**
 * `ocname`: the guilds that hold the three cities. `canget`: the reward can't be claimed (0), can be (1) or has been
 * (2).
 */
export class ReskingguildGameToClinetMessage extends received(131101, {
  ocname: list(Str),
  canfight: VarInt,
  canget: VarInt,
}) {}

export class ReskingguildTopGameToClinetMessage extends ignored(131102, { toplist: list(Killtopinfo) }) {}

/**
 * The guild that holds this city's flag, all guilds that hold one, and the seconds left. Sent unasked during the city
 * war, to players on its maps. Otherwise the tracker doesn't say who holds the cities.
 */
export class ReskingguildTaskGameToClinetMessage extends received(131103, {
  ocguildname: Str,
  ocguildlist: list(Id),
  remandtime: VarInt,
}) {}

export class ReqkingguildClientToGameMessage extends request(131201, {}) {}

export class ReqkingguildEnterClientToGameMessage extends request(131202, { zoneid: VarInt }) {}

export class ReqkingguildGetRewardToGameMessage extends request(131203, {}) {}
