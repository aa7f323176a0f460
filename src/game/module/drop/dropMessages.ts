import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { SimpleItemInfo, TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 210, manager: 'drop' });

/** A boss's drop for which players throw the dice. */
export class RollItemInfo extends record({ uniqueId: Id, type: VarInt, tempItemInfo: TempItemInfo }) {}

/** Sent unasked when a boss has dropped such an item. Otherwise players can't throw the dice for it. */
export class ResDropRollItemInfoMessage extends received(210101, { rollInfo: RollItemInfo }) {}

/** The player's throw. Type 0: need; 1: greed; 2: passed. */
export class ResRollPointResultMessage extends received(210102, { uniqueId: Id, type: Byte, point: VarInt }) {}

/** The highest throw so far, and its player. */
export class ResRollItemMaxPointInfoMessage extends ignored(210103, {
  uniqueId: Id,
  playername: Str,
  point: VarInt,
}) {}

/**
 * Drops that went straight into the bag. Sent unasked after each pickup in a dungeon. Otherwise the victory lists only
 * the rewards of the tables.
 */
export class ResDropBackpackToClientMessage extends received(210104, {
  zoneModelid: VarInt,
  mapModelid: VarInt,
  simpleItemInfos: list(SimpleItemInfo),
}) {}

export class ResTodayDropCountInfoToClientMessage extends ignored(210105, { dropItemInfos: list(SimpleItemInfo) }) {}

/** Type 0: need; 1: greed; 2: pass. */
export class ReqRollPointMessage extends request(210201, { uniqueId: Id, type: Byte }) {}

export class ReqTodayDropCountInfoMessage extends request(210202, {}) {}
