import { list, VarInt } from '#engine/net/codec';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 239, manager: 'godarm' });

export class GodArmDataInfo extends record({
  skillInfo: list(SkillInfo),
  exp: VarInt,
  level: VarInt,
  godarmId: VarInt,
}) {}

/** Sent unasked after each login, and when feature 1013 opens. Otherwise the divine weapons are shown at rank 0. */
export class ResAllGodArmDataInfoToClientMessage extends received(239101, {
  godArmDataInfoList: list(GodArmDataInfo),
}) {}

/** Sent unasked after a divine weapon was strengthened. Otherwise the page stays as it was. */
export class ResGodArmDataInfoToClientMessage extends received(239102, {
  godarmId: VarInt,
  godArmDataInfo: GodArmDataInfo,
}) {}

/** `result` 1: the weapon has reached a new level. */
export class ResUpGodArmResultToClientMessage extends ignored(239103, {
  godarmId: VarInt,
  result: VarInt,
  exp: VarInt,
}) {}

/** `godarmId` 0 requests all weapons. */
export class ReqGodArmDataInfoToGameMessage extends request(239201, { godarmId: VarInt }) {}

/** `itemModelIdlist` is flat: a material, its number, the next material … */
export class ReqUpGodArmToGameMessage extends request(239202, { godarmId: VarInt, itemModelIdlist: list(VarInt) }) {}
