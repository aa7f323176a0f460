import { Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 200, manager: 'gm' });

export class ResGmLevelMessage extends received(200101, { level: VarInt }) {}

/** A GM command: "&", its name and its arguments. */
export class ReqGmCommandMessage extends request(200201, { command: Str }) {}
