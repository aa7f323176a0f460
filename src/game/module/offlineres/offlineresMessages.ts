import { Byte, Id, list, VarInt, VarLong } from '#engine/net/codec';
import { SimpleItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 209, manager: 'offlineres' });

/** Missed rewards of one kind. State: 0 not available, 1 can be claimed, 2 claimed. */
export class OfflineResZoneBackInfo extends record({ type: Byte, count: VarInt, state: Byte, exp: VarInt }) {}

/** The time offline, in seconds, and the experience for it. */
export class OfflineResAwardInfo extends record({ totalTime: VarInt, exp: VarLong }) {}

/**
 * How many of an item have been collected. State: 0 not complete, 1 can be claimed, 2 claimed. No message contains it.
 */
export class OfflineBackInfo extends record({ modelid: VarInt, num: Id, state: VarInt }) {}

export class ResOfflineAwardPanelMessage extends received(209101, { offlineAward: OfflineResAwardInfo }) {}

export class ResOfflineResPanelMessage extends received(209102, { zoneBackInfo: list(OfflineResZoneBackInfo) }) {}

export class ResGetOfflineSucMessage extends received(209103, { type: Byte, rewards: list(SimpleItemInfo) }) {}

export class ReqGetOfflineAwardMessage extends request(209201, { multiple: Byte }) {}

/** `costType`: 0 free, 1 for free gold. */
export class ReqGetOfflineResZoneBackMessage extends request(209202, { type: Byte, costType: Byte }) {}

export class ReqGetOfflineOneKeyMessage extends request(209203, { type: Byte }) {}

export class ReqOpenOfflineResPanelMessage extends request(209204, {}) {}

export class ReqOpenOfflineAwardPanelMessage extends request(209205, {}) {}
