import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { Killtopinfo } from '#game/module/kingguild/kingguildMessages';
import { protocol } from '#game/net/protocol';

const { received, ignored, request } = protocol({ module: 138, manager: 'kingneutral' });

/** The guild that holds the royal city, and its leader. `isAward`: the reward can be claimed (1) or has been (2). */
export class ReskingneutralGameToClinetMessage extends received(138101, {
  guildname: Str,
  captainname: Str,
  job: Byte,
  isAward: Byte,
}) {}

export class ReskingneutralTopGameToClinetMessage extends ignored(138102, { toplist: list(Killtopinfo) }) {}

/**
 * `npcOwnTime`: seconds for which `npcOwnName` has held the seal. `outstatue`: the gate stands (0), is broken (1) or is
 * made of stone (2). Sent unasked during the royal war, to players on its maps. Otherwise the tracker doesn't say who
 * holds the seal.
 */
export class ReskingneutralTaskGameToClinetMessage extends received(138103, {
  mapmodelid: VarInt,
  remandtime: VarInt,
  outstatue: VarInt,
  playernum: VarInt,
  npcOwnTime: VarInt,
  npcOwnId: Id,
  npcOwnName: Str,
}) {}

export class ReqkingneutralClientToGameMessage extends request(138201, {}) {}

export class ReqkingneutralEnterClientToGameMessage extends request(138202, {}) {}

export class ReqGetkingNeutralAwardClientToGameMessage extends request(138203, {}) {}
