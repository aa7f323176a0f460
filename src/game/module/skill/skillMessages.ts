import { Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 123, manager: 'skill' });

/** A skill and its level, of a player, a monster or a companion. */
export class SkillInfo extends record({ skillId: Id, skillModelId: VarInt, skillLevel: VarInt, skillExp: VarInt }) {}

/** The remaining cooldown, in milliseconds. */
export class SkillCooldownInfo extends record({ skillModelId: VarInt, remain: VarInt }) {}

/** All skills of the player. Sent unasked after each login. Otherwise the player has no skills. */
export class ResSkillInfosMessage extends received(123101, { defaultSkill: VarInt, skills: list(SkillInfo) }) {}

/** Sent unasked when a skill is learned. Otherwise its button is missing until the next login. */
export class ResSkillAddMessage extends received(123102, { skillInfo: SkillInfo }) {}

export class ResSkillStartLevelUpMessage extends ignored(123103, { skillModelId: VarInt }) {}

export class ResSkillRemoveMessage extends ignored(123104, { skillModelId: VarInt }) {}

export class ResSkillResetEffectsidMessage extends received(123105, { skilleffectsid: VarInt }) {}

/** Sent unasked when a skill rises. Otherwise the skill window shows the old level. */
export class ResSkillChangeMessage extends received(123107, { skillInfo: SkillInfo }) {}

export class ResSkillCooldownInfoMessage extends received(123108, { skillCooldownInfos: list(SkillCooldownInfo) }) {}

/** The corrected remaining cooldown, in milliseconds. */
export class ResSkillCooldownCorrectionMessage extends received(123109, { skillModelId: VarInt, cd: VarInt }) {}

/** Levels up the skill, or learns it. */
export class ReqLevelUpSkillMessage extends request(123201, { skillModelId: VarInt }) {}

export class ReqSetDefaultSkillMessage extends request(123202, { defaultskillModelId: VarInt }) {}
