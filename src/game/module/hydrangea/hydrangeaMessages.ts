import { Byte, Short, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { ignored, request } = protocol({ module: 162, manager: 'hydrangea' });

/** Both times are in seconds: until the event ends, and until the next balls fall. */
export class ResHydrangeaNoticeInfoMessage extends ignored(162101, {
  startTime: VarInt,
  nextRefreshTime: VarInt,
  playerName: Str,
  num: VarInt,
}) {}

export class ResHydrangeaEndMessage extends ignored(162102, { nextTime: VarInt }) {}

export class ResGatherHydrangeaResultMessage extends ignored(162103, {
  posX: Short,
  posY: Short,
  gatherResult: Byte,
}) {}

export class ResHydrangeaStartMessage extends ignored(162104, {}) {}

export class ReqHydrangeaEnterToGameMessage extends request(162201, {}) {}

export class ReqHydrangeaQuitToGameMessage extends request(162202, {}) {}
