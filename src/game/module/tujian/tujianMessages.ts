import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

/** `tujianType` is an `EnumTujianType`. */
const { record, received, request } = protocol({ module: 235, manager: 'tujian' });

/** `nums` counts the items used for the next level. At level 0 the card isn't active yet. */
export class TujianMonsterInfo extends record({ nums: VarInt, level: VarInt, tujianId: VarInt }) {}

/**
 * Sent unasked after each login, for both types. Otherwise the album has no red dot until it was opened, and all its
 * cross-server cards look inactive: the client never requests them.
 */
export class ResTujianInfoToClientMessage extends received(235101, {
  tujianMonsterInfo: list(TujianMonsterInfo),
  tujianType: Byte,
}) {}

/** `success` is 1 if the card has reached a level. */
export class ResTujianUpToClientMessage extends received(235102, {
  success: Byte,
  tujianMonsterInfo: TujianMonsterInfo,
}) {}

export class ReqTujianInfoToGameMessage extends request(235201, { tujianType: Byte }) {}

/** Activates a card or raises its level. */
export class ReqTujianUpToGameMessage extends request(235202, { tujianType: Byte, tujianId: VarInt }) {}
