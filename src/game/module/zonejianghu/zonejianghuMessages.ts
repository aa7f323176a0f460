import { Byte, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 213, manager: 'zonejianghu' });

/** Today's sweeps, the highest layer ever cleared, and how many are cleared today. */
export class ResJianghuInfoToClientMessage extends received(213101, {
  sweepNums: VarInt,
  historyMaxStep: VarInt,
  nowFinishStep: VarInt,
}) {}

/** 1: won; 2: lost. */
export class ResJianghuResultToClientMessage extends received(213102, { stepId: VarInt, result: Byte }) {}

export class ReqEnterJianghuNextToGameMessage extends request(213201, {}) {}
