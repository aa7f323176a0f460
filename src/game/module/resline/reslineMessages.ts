import { Byte, list, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 214, manager: 'resline' });

/** One growth line. The worn model is negative while the look is taken off. */
export class ReslineDataInfo extends record({
  reslineType: VarInt,
  equips: list(ItemInfo),
  euipSkillInfo: list(SkillInfo),
  reslineStar: Byte,
  level: VarInt,
  exp: VarInt,
  skillBoxNum: VarInt,
  rideReslineModelId: VarInt,
  reslineModelId: VarInt,
  attList: list(VarInt),
  advanceTime: VarInt,
  devourList: list(VarInt),
  advanceNum: VarInt,
  cuilianExp: VarInt,
  cuilianLv: VarInt,
}) {}
