import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received } = protocol({ module: 129, manager: 'guardcpital' });

/** The kills come in pairs: a monster's model, and how many. */
export class ResGuardCpitalInfoToClientMessage extends received(129101, { round: Byte, killList: list(VarInt) }) {}

/** In server seconds; -1 instead of the next round is the start, -2 the end. */
export class ResGuardCpitalTimeInfoToClientMessage extends received(129102, {
  nextRoundTime: VarInt,
  endTime: VarInt,
}) {}
