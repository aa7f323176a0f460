import { list, VarInt } from '#engine/net/codec';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record, received, unheeded, request } = protocol({ module: 239, manager: 'godarm' });

export class GodArmDataInfo extends record({
  skillInfo: list(SkillInfo),
  exp: VarInt,
  level: VarInt,
  godarmId: VarInt,
}) {}

export class ResAllGodArmDataInfoToClientMessage extends received(239101, {
  godArmDataInfoList: list(GodArmDataInfo),
}) {}

export class ResGodArmDataInfoToClientMessage extends received(239102, {
  godarmId: VarInt,
  godArmDataInfo: GodArmDataInfo,
}) {}

/** 1 has reached a level. */
export class ResUpGodArmResultToClientMessage extends unheeded(239103, {
  godarmId: VarInt,
  result: VarInt,
  exp: VarInt,
}) {}

/** 0 stands for all. */
export class ReqGodArmDataInfoToGameMessage extends request(239201, { godarmId: VarInt }) {}

/** Flat pairs of a material and how many of it go in. */
export class ReqUpGodArmToGameMessage extends request(239202, { godarmId: VarInt, itemModelIdlist: list(VarInt) }) {}
