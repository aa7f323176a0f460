import { Id, list, VarInt } from '#engine/net/codec';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 238, manager: 'illusion' });

/** The look of one type that a player wears; 0: none. */
export class ShowIllusionInfo extends record({ illusionId: VarInt, illusionType: VarInt }) {}

export class IllusionInfo extends record({ skillInfo: SkillInfo, illusionId: VarInt, illusionType: VarInt }) {}

export class IllusionDataInfo extends record({
  illusionType: VarInt,
  illusionShowId: VarInt,
  qianNengNum: VarInt,
  huanHuaNum: VarInt,
  illusionInfoList: list(IllusionInfo),
}) {}

export class ResAllIllusionDataInfoToClientMessage extends received(238101, {
  illusionDataInfoList: list(IllusionDataInfo),
}) {}

/** Sent unasked after a cloak or a pet was activated. Otherwise it stays locked until its window is opened again. */
export class ResIllusionDataInfoToClientMessage extends received(238102, {
  illusionType: VarInt,
  illusionDataInfo: IllusionDataInfo,
}) {}

/**
 * `illusionId` 0: none. Sent unasked when a player in sight changes the cloak or the pet, also to that player. Otherwise
 * the old one stays.
 */
export class ResChangeIllusionShowToClientMessage extends received(238103, {
  illusionId: VarInt,
  illusionType: VarInt,
  playerId: Id,
}) {}

/** `type` 1: unlocked with an item; 2: with a quest. `result` 0: success. */
export class ResAddIllusionResultToClientMessage extends ignored(238104, {
  illusionId: VarInt,
  illusionType: VarInt,
  type: VarInt,
  result: VarInt,
}) {}

/** Sent without a tap when an item with `q_type` 28 arrives, which activates a pet. */
export class ReqIllusionDataInfoToGameMessage extends request(238201, { illusionType: VarInt }) {}

/** 0 takes off the worn look. */
export class ReqUseIllusionToGameMessage extends request(238202, { illusionId: VarInt, illusionType: VarInt }) {}

export class ReqAddIllusionToGameMessage extends request(238203, { illusionId: VarInt, illusionType: VarInt }) {}
