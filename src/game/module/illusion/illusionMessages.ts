import { list, VarInt } from '#engine/net/codec';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 238, manager: 'illusion' });

/** The look shown of one type; 0: none. */
export class ShowIllusionInfo extends record({ illusionId: VarInt, illusionType: VarInt }) {}

export class IllusionInfo extends record({ skillInfo: SkillInfo, illusionId: VarInt, illusionType: VarInt }) {}

export class IllusionDataInfo extends record({
  illusionType: VarInt,
  illusionShowId: VarInt,
  qianNengNum: VarInt,
  huanHuaNum: VarInt,
  illusionInfoList: list(IllusionInfo),
}) {}
