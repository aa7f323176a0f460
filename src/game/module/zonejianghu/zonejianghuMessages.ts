import { Byte, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 213, manager: 'zonejianghu' });

/** How often the player has swept today, the highest floor ever cleared, and the floors cleared today. */
export class ResJianghuInfoToClientMessage extends received(213101, {
  sweepNums: VarInt,
  historyMaxStep: VarInt,
  nowFinishStep: VarInt,
}) {}

/** `result` 1: won, 2: lost. Sent unasked at the end of a dungeon. Otherwise the player stays there. */
export class ResJianghuResultToClientMessage extends received(213102, { stepId: VarInt, result: Byte }) {}

/** Sent without a tap after a won floor of the tower, when the time of the window is over. */
export class ReqEnterJianghuNextToGameMessage extends request(213201, {}) {}
