import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

/** Every type is an `EnumTujianType`. */
const { record, received, request } = protocol({ module: 235, manager: 'tujian' });

/** The number counts the items handed in towards the next level; level 0 isn't active yet. */
export class TujianMonsterInfo extends record({ nums: VarInt, level: VarInt, tujianId: VarInt }) {}

export class ResTujianInfoToClientMessage extends received(235101, {
  tujianMonsterInfo: list(TujianMonsterInfo),
  tujianType: Byte,
}) {}

/** Success 1 has reached a level. */
export class ResTujianUpToClientMessage extends received(235102, {
  success: Byte,
  tujianMonsterInfo: TujianMonsterInfo,
}) {}

export class ReqTujianInfoToGameMessage extends request(235201, { tujianType: Byte }) {}

/** Activates it, or raises its level. */
export class ReqTujianUpToGameMessage extends request(235202, { tujianType: Byte, tujianId: VarInt }) {}
