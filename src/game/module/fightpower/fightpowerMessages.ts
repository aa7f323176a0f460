import { Id, list, VarLong } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, ignored, request } = protocol({ module: 115, manager: 'fightpower' });

export class ReqFightPowerToServerMessage extends request(115101, {}) {}

export class ReqFightPowerBySysToServerMessage extends request(115102, {}) {}

/** Sent unasked after each login, and when the total changes. Otherwise the combat power stays as it was, or 0. */
export class ResFightPowerToClientMessage extends received(115201, { playerId: Id, fightPower: VarLong }) {}

/** Combat power by the part's number, from 1 on. */
export class ResFightPowerSysToClientMessage extends ignored(115202, { fightPowerList: list(Id) }) {}
