import { Id, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 123, manager: 'skill' });

/** A skill with its level, whoever or whatever has it. */
export class SkillInfo extends record({ skillId: Id, skillModelId: VarInt, skillLevel: VarInt, skillExp: VarInt }) {}
