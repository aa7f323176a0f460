import { Byte, list, Str, VarInt } from '#engine/net/codec';
import { Position } from '#engine/net/position';
import { protocol } from '#game/net/protocol';

// Camp 1 is red, camp 2 blue; 0 means no owner.
const { record, ignored, request } = protocol({ module: 252, manager: 'crossbf' });

export class BalancePlayerInfo extends record({
  webName: Str,
  serverId: VarInt,
  name: Str,
  fightpower: VarInt,
  killnum: VarInt,
}) {}

/** 1 signed up, 2 withdrawn, 255 failed. */
export class ResApplyStatusBfGameToClientMessage extends ignored(252101, { Status: Byte }) {}

export class ResPlayerCampToClientMessage extends ignored(252102, { camp: Byte }) {}

export class ResResourceTracingToClientMessage extends ignored(252103, { resourceCamps: list(Byte) }) {}

export class ResBossTracingToClientMessage extends ignored(252104, {
  bossModel: VarInt,
  isDie: Byte,
  position: Position,
}) {}

export class ResKillInfoToClientMessage extends ignored(252105, { killNum: VarInt }) {}

export class ResResourcePointToClientMessage extends ignored(252106, { redPoint: VarInt, bluePoint: VarInt }) {}

export class ResClearInfoToClientMessage extends ignored(252107, {
  redInfos: list(BalancePlayerInfo),
  blueInfos: list(BalancePlayerInfo),
  winner: Byte,
}) {}

/** How many points red is ahead. */
export class ResResourceContentionToClientMessage extends ignored(252108, { playernum: VarInt, point: VarInt }) {}

/** Seconds until it opens (1) or closes (2). */
export class ResStartCountdownToClientMessage extends ignored(252109, { type: VarInt, time: VarInt }) {}

export class ReqApplyBfClientToGameMessage extends request(252201, {}) {}

export class ReqCancelBfClientToGameMessage extends request(252202, {}) {}
