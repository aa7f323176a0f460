import { Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 121, manager: 'buff' });

export class BuffParameter extends record({ type: VarInt, value: VarInt }) {}

/** Times are in seconds; a buff without end has -1 left. */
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

/**
 * All buffs of the player's own role. The fight state is a set of `BuffStateEnum` bits. Sent unasked after each login.
 * Otherwise running buffs have no icon, and those that have ended during a lost connection keep theirs.
 */
export class ResBuffsMessage extends received(121101, { fightState: VarInt, buff: list(BuffInfo) }) {}

/** Sent unasked when a buff begins. Otherwise a stunned player can still move on the screen. */
export class ResAddBuffMessage extends received(121102, {
  sourceId: Id,
  personId: Id,
  fightState: VarInt,
  buff: BuffInfo,
}) {}

/** Sent unasked when a buff ends. Otherwise a stunned player stands still for five seconds. */
export class ResRemoveBuffMessage extends received(121103, { personId: Id, fightState: VarInt, buffId: Id }) {}

export class ResBuffInfoMessage extends received(121104, { buffId: Id, remain: VarInt, value: VarInt }) {}

/** `personId`: who has the buff. `sourceId`: who has given it. */
export class ResChangeBuffMessage extends received(121105, {
  personId: Id,
  sourceId: Id,
  fightState: VarInt,
  buff: BuffInfo,
}) {}

/** The visible buffs of another player or a monster. */
export class ResShowBuffInfoMessage extends received(121106, { personId: Id, buffs: list(BuffInfo) }) {}

export class ReqRemoveBuffMessage extends request(121201, { buffId: Id }) {}

export class ReqBuffInfoMessage extends request(121202, { buffId: Id }) {}

export class ReqShowBuffInfoMessage extends request(121203, { personId: Id }) {}
