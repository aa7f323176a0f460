import { list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

/** Servers tell each other of themselves with these. A client reads none of them, so all are declared as requests. */
const { record, request } = protocol({ module: 203, manager: 'server' });

/** Type 1 is a game server, 2 the public one, 3 one for battles across servers. */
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

/** Gives a game server its battle server. */
export class ResConnectGameToFightMessage extends request(203203, { serverInfo: FightServerInfo }) {}
