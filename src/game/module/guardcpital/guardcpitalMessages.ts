import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received } = protocol({ module: 129, manager: 'guardcpital' });

/**
 * `killList` is flat: a monster's model, the number killed, the next model … Sent unasked during the siege, to players
 * on its map. Otherwise the tracker counts no kills.
 */
export class ResGuardCpitalInfoToClientMessage extends received(129101, { round: Byte, killList: list(VarInt) }) {}

/**
 * Times are in seconds by the server's clock. `nextRoundTime` is -1 when the siege begins, and -2 when it ends. Sent
 * unasked during the siege, to players on its map. Otherwise the tracker lacks the time of the next wave.
 */
export class ResGuardCpitalTimeInfoToClientMessage extends received(129102, {
  nextRoundTime: VarInt,
  endTime: VarInt,
}) {}
