import { list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request, ignored } = protocol({ module: 301, manager: 'client' });

/** A small setting that the server keeps for the player. */
export class CustomTaginfo extends record({ key: Str, value: Str }) {}

export class VersionInfo extends record({ type: VarInt, version: Str, param: Str }) {}

/** A message of the client that the server has refused. */
export class ResClientMessageMessage extends received(301101, { msgid: VarInt, context: Str }) {}

/**
 * Sent unasked after each login, with what `ReqClientCustomTagSetMessage` has saved. Otherwise the bosses that the
 * player follows are forgotten.
 */
export class ResClientCustomTagMessage extends received(301102, { CustomTaginfos: list(CustomTaginfo) }) {}

/** Files have been updated on the server while the client runs. */
export class ResVersionUpdateToClientMessageMessage extends ignored(301103, { versions: list(VersionInfo) }) {}

/**
 * `confederation_num`: number of linked servers. `openTime` and `joinTime`: when this server was opened and last
 * merged, in Unix seconds. `joinNum`: how often it was merged. Sent unasked after each login. Otherwise the button of
 * the server's opening has no countdown.
 */
export class ResServerinfoToClientMessage extends received(301104, {
  confederation_num: VarInt,
  joinTime: VarInt,
  joinNum: VarInt,
  openTime: VarInt,
}) {}

export class ResFlushClientMessageToClientMessage extends ignored(301105, { type: VarInt, context: Str }) {}

export class ReqClientCustomTagSetMessage extends request(301201, { customTaginfo: CustomTaginfo }) {}
