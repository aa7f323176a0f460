import { Byte, list, Str, VarInt } from '#engine/net/codec';
import { Position } from '#engine/net/position';
import { protocol } from '#game/net/protocol';

// Camp 1 is red, camp 2 blue; 0 means no owner.
const { record, unheeded, request } = protocol({ module: 252, manager: 'crossbf' });

export class BalancePlayerInfo extends record({
  webName: Str,
  serverId: VarInt,
  name: Str,
  fightpower: VarInt,
  killnum: VarInt,
}) {}

/** 1 signed up, 2 withdrawn, 255 failed. */
export class ResApplyStatusBfGameToClientMessage extends unheeded(252101, { Status: Byte }) {}

export class ResPlayerCampToClientMessage extends unheeded(252102, { camp: Byte }) {}

export class ResResourceTracingToClientMessage extends unheeded(252103, { resourceCamps: list(Byte) }) {}

export class ResBossTracingToClientMessage extends unheeded(252104, {
  bossModel: VarInt,
  isDie: Byte,
  position: Position,
}) {}

export class ResKillInfoToClientMessage extends unheeded(252105, { killNum: VarInt }) {}

export class ResResourcePointToClientMessage extends unheeded(252106, { redPoint: VarInt, bluePoint: VarInt }) {}

export class ResClearInfoToClientMessage extends unheeded(252107, {
  redInfos: list(BalancePlayerInfo),
  blueInfos: list(BalancePlayerInfo),
  winner: Byte,
}) {}

/** How many points red is ahead. */
export class ResResourceContentionToClientMessage extends unheeded(252108, { playernum: VarInt, point: VarInt }) {}

/** Seconds until it opens (1) or closes (2). */
export class ResStartCountdownToClientMessage extends unheeded(252109, { type: VarInt, time: VarInt }) {}

export class ReqApplyBfClientToGameMessage extends request(252201, {}) {}

export class ReqCancelBfClientToGameMessage extends request(252202, {}) {}
