import { Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 121, manager: 'buff' });

export class BuffParameter extends record({ type: VarInt, value: VarInt }) {}

/** Times are seconds; a buff without end has -1 left. */
export class BuffInfo extends record({
  buffId: Id,
  buffModelId: VarInt,
  overlay: VarInt,
  totalTime: VarInt,
  remainTime: VarInt,
  value: VarInt,
  percent: VarInt,
  buffParameter: list(BuffParameter),
}) {}
