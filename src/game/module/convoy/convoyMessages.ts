import { Byte, Id, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 140, manager: 'convoy' });

/** The number of escorts left today. */
export class ResConvoyInfoToClientMessage extends received(140101, { lefttime: Byte }) {}

/**
 * `period`: 0 if no escort is under way. `pro`: percentage of the reward that the first leg has earned. `remainTime`:
 * in seconds. Sent unasked after each login, and when an escort begins or is over. Otherwise there is no cart, or it
 * stays.
 */
export class ResConvoyStatusToClientMessage extends received(140102, {
  pro: VarInt,
  dianzannum: VarInt,
  berobnum: VarInt,
  period: VarInt,
  remainTime: VarInt,
}) {}

/**
 * Type 1 is success. Escort type 1 is the normal cart, 2 the better one. `pro`: percentage of the reward that was
 * earned. Sent unasked when an escort has succeeded or failed. Otherwise no window shows the result.
 */
export class ResConvoyResultToClientMessage extends received(140103, {
  type: VarInt,
  convoytype: VarInt,
  pro: VarInt,
  lefttime: Byte,
}) {}

/**
 * Sent unasked when the first leg of an escort is done, and after a login on the second. Otherwise the player isn't led
 * to the last NPC.
 */
export class ResConvoyMidToClientMessage extends received(140104, {
  convoytype: VarInt,
  period: VarInt,
  pro: VarInt,
}) {}

/** Sent without a tap when an escort goes on after a login. */
export class ReqConvoyToGameMessage extends request(140201, {}) {}

/** With auto 1 the token for the better cart is bought. */
export class ReqConvoyStartToGameMessage extends request(140202, { convoytype: VarInt, auto: VarInt }) {}

export class ReqConvoyDianzanToGameMessage extends request(140203, { playerid: Id }) {}

export class ReqConvoyTransferToGameMessage extends request(140204, {}) {}

export class ReqConvoyGiveupToGameMessage extends request(140205, {}) {}

/**
 * Completes the leg `period` at its NPC. Sent without a tap 15 seconds after the last NPC has begun to talk about a
 * quest, unless the player has touched the talk.
 */
export class ReqConvoyOpenMidToGameMessage extends request(140207, { period: VarInt }) {}
