import { Byte, Id, list, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 236, manager: 'disguise' });

export class DisguiseInfo extends record({
  skillInfo: SkillInfo,
  disguiseId: VarInt,
  disguiseUp: VarInt,
  disguiseStar: VarInt,
  disguiseAdvanceUp: VarInt,
  equips: list(ItemInfo),
}) {}

/** `useDisguiseId` is 0 if none is worn. */
export class DisguiseDataInfo extends record({ useDisguiseId: VarInt, disguiseInfoList: list(DisguiseInfo) }) {}

export class ResDisguiseDataInfoToClientMessage extends received(236101, { disguiseDataInfo: DisguiseDataInfo }) {}

/**
 * A disguise has been activated. Sent unasked when the main quest of a disguise with `q_activate_type` 4 is done.
 * Otherwise the player never gets it, since it has no button to request it.
 */
export class ResAddDisguiseToClientMessage extends received(236102, { disguiseId: VarInt }) {}

/** Any player nearby now wears this disguise. */
export class ResChangeDisguiseToClientMessage extends received(236103, { disguiseId: VarInt, playerId: Id }) {}

export class ResDisguiseInfoToClientMessage extends received(236104, { disguiseInfo: DisguiseInfo }) {}

/**
 * `type`: 0 for a star, 1 for the breakthrough to the next rank, 2 for a rank of the second line. `result`: 0 for
 * success.
 */
export class ResDisguiseUpResultToClientMessage extends received(236105, {
  disguiseId: VarInt,
  type: VarInt,
  result: VarInt,
}) {}

/** Type 0: a piece has been put on; 1: taken off. */
export class ResDisguiseEquipChangeToClientMessage extends ignored(236106, {
  disguiseId: VarInt,
  type: VarInt,
  pos: VarInt,
  equipInfo: ItemInfo,
}) {}

/** 0 requests all disguises. Sent without a tap after `ResAddDisguiseToClientMessage`, and when feature 110 opens. */
export class ReqDisguiseDataInfoToGameMessage extends request(
  236201,
  { disguiseId: VarInt },
  { answer: ResDisguiseDataInfoToClientMessage },
) {}

/** 0 takes the disguise off. */
export class ReqUseDisguiseToGameMessage extends request(236202, { disguiseId: VarInt }) {}

/** Activates a disguise. Sent without a tap when its item arrives, if that has `q_auto_use` 1. */
export class ReqAddDisguiseToGameMessage extends request(236203, { disguiseId: VarInt }) {}

/** Requests the next star, or after the tenth the breakthrough to the next rank. */
export class ReqDisguiseUpToGameMessage extends request(236204, { disguiseId: VarInt }) {}

export class ReqDisguiseAdvanceUpToGameMessage extends request(236205, { disguiseId: VarInt }) {}

/** Activates a disguise with a complete suit that the player wears. */
export class ReqAddDisguiseBySuitRankToGameMessage extends request(236206, { disguiseId: VarInt }) {}

/** The item is one of the bag, by its own id. */
export class ReqDisguiseEquipSetToGameMessage extends request(236207, {
  disguiseId: VarInt,
  pos: Byte,
  itemmodelid: Id,
}) {}

export class ReqDisguiseEquipClearToGameMessage extends request(236208, { disguiseId: VarInt, pos: Byte }) {}
