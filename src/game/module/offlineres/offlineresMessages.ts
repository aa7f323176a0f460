import { Byte, Id, list, VarInt, VarLong } from '#engine/net/codec';
import { SimpleItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 209, manager: 'offlineres' });

/** Missed rewards of one kind. State 0 is closed, 1 is waiting, 2 has been taken. */
export class OfflineResZoneBackInfo extends record({ type: Byte, count: VarInt, state: Byte, exp: VarInt }) {}

/** The time away, in seconds. */
export class OfflineResAwardInfo extends record({ totalTime: VarInt, exp: VarLong }) {}

/** What has come together of a thing. State 0 is not done, 1 is waiting, 2 has been taken; no message carries it. */
export class OfflineBackInfo extends record({ modelid: VarInt, num: Id, state: VarInt }) {}

export class ResOfflineAwardPanelMessage extends received(209101, { offlineAward: OfflineResAwardInfo }) {}

export class ResOfflineResPanelMessage extends received(209102, { zoneBackInfo: list(OfflineResZoneBackInfo) }) {}

export class ResGetOfflineSucMessage extends received(209103, { type: Byte, rewards: list(SimpleItemInfo) }) {}

export class ReqGetOfflineAwardMessage extends request(209201, { multiple: Byte }) {}

/** Free (0) or for bound gold (1). */
export class ReqGetOfflineResZoneBackMessage extends request(209202, { type: Byte, costType: Byte }) {}

export class ReqGetOfflineOneKeyMessage extends request(209203, { type: Byte }) {}

export class ReqOpenOfflineResPanelMessage extends request(209204, {}) {}

export class ReqOpenOfflineAwardPanelMessage extends request(209205, {}) {}
