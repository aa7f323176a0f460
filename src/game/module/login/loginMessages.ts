import { Byte, Id, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request, ignored } = protocol({ module: 100, manager: 'login' });

/** The account has no role on this server yet: the player creates one. */
export class ResCreateCharacterMessage extends received(100101, {}) {}

export class ResLoginSuccessMessage extends received(100102, {
  mapType: Byte,
  line: VarInt,
  mapModelId: VarInt,
  cityId: VarInt,
  job: Byte,
}) {}

/** Another login has taken over the account, from that IP address. */
export class ResSubstituteMessage extends received(100103, { ip: Str }) {}

export class ResErrorMessage extends received(100104, { reason: VarInt }) {}

export class ResQuitMessage extends received(100105, { personId: Id }) {}

/**
 * `time` is the server's clock in seconds, `time2` the base of the check time that each request carries. `reset` 1: the
 * client takes `time2` over; 0: only if it is ahead of its own; 2: not at all.
 */
export class ResHeartMessage extends received(100106, { time: VarInt, time2: VarInt, reset: VarInt }) {}

/** Opens a connection: the counter of sent messages begins with these numbers. The message manager reads it. */
export class ResSessionCreateMessage extends ignored(100107, { id1: VarInt, rnd: VarInt, id2: VarInt }) {}

/** Forbids automatic reconnection. `type` 1: because of cheating. */
export class ResDontLoginMessage extends received(100108, { type: Byte }) {}

export class ReqLoginMessage extends request(100201, {
  agent: Str,
  serverId: VarInt,
  name: Str,
  password: Str,
  win_high: VarInt,
  win_width: VarInt,
}) {}

export class ReqCreateCharacterMessage extends request(100202, {
  name: Str,
  sex: Byte,
  auto: Byte,
  icon: Str,
  job: Byte,
  win_high: VarInt,
  win_width: VarInt,
}) {}

/** Sent when the first map after the login has been loaded. */
export class ReqLoadFinishMessage extends request(100203, {}) {}

export class ReqHeartMessage extends request(100204, { time: VarInt }) {}

export class ReqLoginForPlatformMessage extends request(100205, {
  serverId: Str,
  username: Str,
  agent: Str,
  ad: Str,
  time: Str,
  isadult: Str,
  sign: Str,
  localref: Str,
  reserva1: Str,
  reserva2: Str,
  logintype: Str,
  agentPlusdata: Str,
  agentColdatas: Str,
  adregtime: Str,
  win_high: VarInt,
  win_width: VarInt,
}) {}

export class ReqLoginForAppMessage extends request(100206, {
  serverId: Str,
  agent: Str,
  userId: Str,
  userName: Str,
  sdkUserId: Str,
  sdkUserName: Str,
  timestamp: Id,
  extension: Str,
  token: Str,
}) {}
