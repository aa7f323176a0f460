import { Byte, Id, list, Short, VarInt, VarLong } from '#engine/net/codec';
import { Position } from '#engine/net/position';
import { protocol } from '#game/net/protocol';

const { record, received, unheeded, request } = protocol({ module: 102, manager: 'fight' });

/**
 * One hit on one entity. Bits of the result: 1 missed, 2 dodged by a jump, 4 critical, 8 parried, 16 immune,
 * 32 already dead, 64 killed by a combo. The damage is that of all blows together, `hit` that of one of several.
 */
export class AttackResultInfo extends record({
  entityId: Id,
  sourceId: Id,
  hit: VarInt,
  skillLevel: VarInt,
  fightResult: VarInt,
  damage: VarLong,
  back: VarInt,
  skillId: VarInt,
  effectsid: Byte,
}) {}

/** Somebody around casts; the fight type is the skill's model. */
export class ResFightBroadcastMessage extends received(102101, {
  personId: Id,
  fightDirection: Byte,
  fightType: VarInt,
  fightTarget: Id,
  effects: Byte,
}) {}

export class ResAttackResultMessage extends received(102102, { state: AttackResultInfo }) {}

/** The cells of an attack, for those who test it. */
export class ResAttackRangeMessage extends unheeded(102103, { grids: list(VarInt) }) {}

export class ResEffectBroadcastMessage extends unheeded(102104, {
  personId: Id,
  fightDirection: Byte,
  fightType: VarInt,
  fightTarget: Id,
}) {}

/** The fight type is the reason here: -1 the monster is dead already, -2 no more kills of this boss today. */
export class ResFightFailedBroadcastMessage extends received(102105, {
  personId: Id,
  fightDirection: Byte,
  fightType: VarInt,
}) {}

/** A travelling spell has ended. */
export class ResFightFinishBroadcastMessage extends unheeded(102106, {}) {}

/** A cast on the ground, at a cell. */
export class ResAttackVentToClientMessage extends received(102107, {
  playerid: Id,
  fightType: VarInt,
  fightDirection: Byte,
  x: Short,
  y: Short,
  effects: Byte,
}) {}

export class ResAttackSingingToClientMessage extends unheeded(102108, {
  playerid: Id,
  fightType: VarInt,
  fightDirection: Byte,
}) {}

export class ResAttackBreakSingingToClientMessage extends unheeded(102109, { playerid: Id }) {}

/** A skill knocks somebody back to this point. */
export class ResSkillClickFlyMessage extends received(102111, {
  skillModel: VarInt,
  entityId: Id,
  speed: VarInt,
  pos: Position,
}) {}

/** These skills are ready at once. */
export class ResClearSkillCDMessage extends received(102113, { skillIds: list(VarInt) }) {}

export class ResRepelMessage extends received(102114, { monsterid: Id, position: Position }) {}

/** A companion hits; one that belongs to no growth line has the other type. */
export class ResreslineAttackResultMessage extends received(102117, {
  ownerId: Id,
  targetId: Id,
  resType: Byte,
  otherType: Short,
  damage: VarInt,
  skillModel: VarInt,
  fightResult: VarInt,
}) {}

/** 1 no target, 2 no companion, 3 no such skill, 4 not ready, 5 out of range, 6 not an enemy. */
export class ResreslineAttackFaliedResultMessage extends unheeded(102118, {
  resType: Byte,
  otherType: Short,
  faliedType: VarInt,
}) {}

/** The effects id is the client's own, and comes back with the cast. */
export class ReqAttackMonsterMessage extends request(102201, {
  fightType: VarInt,
  fightDirection: Byte,
  effectsid: Byte,
  fightTarget: Id,
}) {}

export class ReqAttackPlayerMessage extends request(102202, {
  fightType: VarInt,
  fightDirection: Byte,
  effectsid: Byte,
  fightTarget: Id,
}) {}

/** 1 a player, 2 a monster, 3 a companion. */
export class ReqChangeAttackTargetMessage extends request(102203, { targetType: VarInt, targetId: Id }) {}

export class ReqAttackPetMessage extends request(102204, {
  fightType: VarInt,
  fightDirection: VarInt,
  fightTarget: Id,
  owherId: Id,
}) {}

/** On the ground, at a cell. */
export class ReqAttackVentToGameMessage extends request(102205, {
  fightType: VarInt,
  fightDirection: Byte,
  effectsid: Byte,
  x: Short,
  y: Short,
}) {}

export class ReqAttackSingingToGameMessage extends request(102206, { fightType: VarInt, fightDirection: VarInt }) {}

export class ReqAttackBreakSingingToGameMessage extends request(102207, {}) {}

/** With a companion; the target is a monster (0) or a player (1). */
export class ReqReslineAttackMessage extends request(102212, {
  targetType: Byte,
  fightTarget: Id,
  skillModel: VarInt,
  resType: Byte,
  otherType: Short,
}) {}
