import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

/** `skillType`: 0 for the role's skills, 1 for those of the mount. */
const { record, ignored, request } = protocol({ module: 175, manager: 'skillenchant' });

/** An item that enchants skills, and how many the player has. */
export class SkillEnchantInfo extends record({ itemModelId: VarInt, num: VarInt }) {}

export class ResSkillEnchantPanelMessage extends ignored(175101, {
  skillModelId: VarInt,
  skillType: Byte,
  enchantInfos: list(SkillEnchantInfo),
}) {}

export class ReqSkillEnchantMessage extends request(175201, { skillModelId: VarInt, skillType: Byte }) {}

export class ReqSkillEnchantPanelMessage extends request(175202, { skillModelId: VarInt, skillType: Byte }) {}
