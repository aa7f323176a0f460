import { Byte, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 213, manager: 'zonejianghu' });

/** How often the player has swept today, the highest floor ever cleared, and the floors cleared today. */
export class ResJianghuInfoToClientMessage extends received(213101, {
  sweepNums: VarInt,
  historyMaxStep: VarInt,
  nowFinishStep: VarInt,
}) {}

/** `result` 1: won, 2: lost. */
export class ResJianghuResultToClientMessage extends received(213102, { stepId: VarInt, result: Byte }) {}

export class ReqEnterJianghuNextToGameMessage extends request(213201, {}) {}
