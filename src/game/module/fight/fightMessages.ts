import { Byte, Id, list, Short, VarInt, VarLong } from '#engine/net/codec';
import { Position } from '#engine/net/position';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 102, manager: 'fight' });

/**
 * One hit on one target. Bits of the result: 1 missed, 2 dodged by a jump, 4 critical, 8 parried, 16 immune, 32 already
 * dead, 64 killed by a combo. The damage is the sum of all hits, `hit` that of one of several.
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

/**
 * A player or monster nearby uses a skill; the fight type is the skill's model. Sent unasked when a player or a monster
 * uses a skill, also to that player. Otherwise the attack isn't shown, and the player's skill has no cooldown.
 */
export class ResFightBroadcastMessage extends received(102101, {
  personId: Id,
  fightDirection: Byte,
  fightType: VarInt,
  fightTarget: Id,
  effects: Byte,
}) {}

/** Sent unasked after each hit. Otherwise no damage is shown. */
export class ResAttackResultMessage extends received(102102, { state: AttackResultInfo }) {}

/** The cells that an attack reaches, for testing. */
export class ResAttackRangeMessage extends ignored(102103, { grids: list(VarInt) }) {}

export class ResEffectBroadcastMessage extends ignored(102104, {
  personId: Id,
  fightDirection: Byte,
  fightType: VarInt,
  fightTarget: Id,
}) {}

/**
 * An attack was refused. The fight type is the reason here: -1 the monster is dead already, -2 the player has killed
 * this boss too often today.
 */
export class ResFightFailedBroadcastMessage extends received(102105, {
  personId: Id,
  fightDirection: Byte,
  fightType: VarInt,
}) {}

/** A flying skill has ended. */
export class ResFightFinishBroadcastMessage extends ignored(102106, {}) {}

/** A skill used on a cell of the ground. */
export class ResAttackVentToClientMessage extends received(102107, {
  playerid: Id,
  fightType: VarInt,
  fightDirection: Byte,
  x: Short,
  y: Short,
  effects: Byte,
}) {}

export class ResAttackSingingToClientMessage extends ignored(102108, {
  playerid: Id,
  fightType: VarInt,
  fightDirection: Byte,
}) {}

export class ResAttackBreakSingingToClientMessage extends ignored(102109, { playerid: Id }) {}

/** A skill knocks the target back to this point. */
export class ResSkillClickFlyMessage extends received(102111, {
  skillModel: VarInt,
  entityId: Id,
  speed: VarInt,
  pos: Position,
}) {}

/** The cool-downs of these skills end at once. */
export class ResClearSkillCDMessage extends received(102113, { skillIds: list(VarInt) }) {}

export class ResRepelMessage extends received(102114, { monsterid: Id, position: Position }) {}

/** A companion's hit. `otherType` is for companions without a growth line. */
export class ResreslineAttackResultMessage extends received(102117, {
  ownerId: Id,
  targetId: Id,
  resType: Byte,
  otherType: Short,
  damage: VarInt,
  skillModel: VarInt,
  fightResult: VarInt,
}) {}

/**
 * Why a companion's attack was refused: 1 no target, 2 no companion, 3 no such skill, 4 cooling down, 5 out of range, 6
 * not an enemy.
 */
export class ResreslineAttackFaliedResultMessage extends ignored(102118, {
  resType: Byte,
  otherType: Short,
  faliedType: VarInt,
}) {}

/** `effectsid` is chosen by the client, and returned as `effects` of `ResFightBroadcastMessage`. */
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

/** Target type 1 is a player, 2 a monster, 3 a companion. */
export class ReqChangeAttackTargetMessage extends request(102203, { targetType: VarInt, targetId: Id }) {}

export class ReqAttackPetMessage extends request(102204, {
  fightType: VarInt,
  fightDirection: VarInt,
  fightTarget: Id,
  owherId: Id,
}) {}

/** Uses a skill on a cell of the ground. */
export class ReqAttackVentToGameMessage extends request(102205, {
  fightType: VarInt,
  fightDirection: Byte,
  effectsid: Byte,
  x: Short,
  y: Short,
}) {}

export class ReqAttackSingingToGameMessage extends request(102206, { fightType: VarInt, fightDirection: VarInt }) {}

export class ReqAttackBreakSingingToGameMessage extends request(102207, {}) {}

/**
 * Attacks with a companion. Target type 0 is a monster, 1 a player. Sent without a tap every half second for each
 * companion that has a skill, against the target of auto-fight.
 */
export class ReqReslineAttackMessage extends request(102212, {
  targetType: Byte,
  fightTarget: Id,
  skillModel: VarInt,
  resType: Byte,
  otherType: Short,
}) {}
