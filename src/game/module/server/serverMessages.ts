import { list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

/** Messages between servers. The client reads none of them, so all are declared as requests. */
const { record, request } = protocol({ module: 203, manager: 'server' });

/** `type` 1: game server, 2: public server, 3: battle server. */
export class ServerConfigInfo extends record({
  serverKey: VarInt,
  type: VarInt,
  version: VarInt,
  servers: list(Str),
}) {}

export class FightServerInfo extends record({
  ip: Str,
  innerPort: VarInt,
  clientPort: VarInt,
  clientSSLPort: VarInt,
  version: VarInt,
}) {}

export class ReqRegisterGameForPublicMessage extends request(203101, { servers: list(ServerConfigInfo) }) {}

export class ReqRegisterGameForFightMessage extends request(203102, { servers: list(ServerConfigInfo) }) {}

export class ReqRegisterFightForPublicMessage extends request(203103, { serverInfo: FightServerInfo }) {}

export class ResRegisterGameForPublicMessage extends request(203201, {}) {}

export class ResRegisterGameForFightMessage extends request(203202, { servers: list(ServerConfigInfo) }) {}

/** Tells a game server which battle server to use. */
export class ResConnectGameToFightMessage extends request(203203, { serverInfo: FightServerInfo }) {}
