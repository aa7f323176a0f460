import { list, VarInt } from '#engine/net/codec';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 239, manager: 'godarm' });

export class GodArmDataInfo extends record({
  skillInfo: list(SkillInfo),
  exp: VarInt,
  level: VarInt,
  godarmId: VarInt,
}) {}
