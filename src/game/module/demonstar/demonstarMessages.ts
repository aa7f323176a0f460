import { list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, ignored, request } = protocol({ module: 156, manager: 'demonstar' });

/** HP is in percent. */
export class BossInfo extends record({ bossModelid: VarInt, hp: VarInt }) {}

export class ResDemonStarInfoMessage extends ignored(156101, { openId: VarInt, hard: VarInt, count: VarInt }) {}

export class ResDemonStarFinishInfoMessage extends ignored(156102, { zoneModelId: VarInt, time: VarInt }) {}

export class ResBossInfoToClientMessage extends ignored(156103, {
  bossInfo: list(BossInfo),
  time: VarInt,
  zoneModelId: VarInt,
}) {}

export class ReqDemonStarOpenMessage extends request(156201, { zoneModelId: VarInt }) {}

export class ReqDemonStarAwardMessage extends request(156202, {}) {}

export class ReqDemonStarInfoMessage extends request(156203, {}) {}
