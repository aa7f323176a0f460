import { Byte, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { ignored, request } = protocol({ module: 161, manager: 'goldcard' });

export class ResGoldCardPanelMessage extends ignored(161101, { count: VarInt }) {}

/** `nums`: how often the reward has been taken today. */
export class ResOnlineAwardResultMessage extends ignored(161102, { nums: Byte }) {}

export class ReqGoldCardPanelMessage extends request(161201, {}) {}

export class ReqOnlineAwardMessage extends request(161202, {}) {}
