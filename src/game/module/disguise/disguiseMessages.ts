import { list, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 236, manager: 'disguise' });

export class DisguiseInfo extends record({
  skillInfo: SkillInfo,
  disguiseId: VarInt,
  disguiseUp: VarInt,
  disguiseStar: VarInt,
  disguiseAdvanceUp: VarInt,
  equips: list(ItemInfo),
}) {}
