import { Byte, Id, list, Short, Str, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 214, manager: 'resline' });

/** One growth line. The model of the worn look is negative while the look is taken off. */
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

/**
 * Sent unasked after each login. Otherwise the button for the mount does nothing, and that for the book boy is missing.
 */
export class ResSendReslineAllInfoToClientMessage extends received(214101, {
  reslineDataInfos: list(ReslineDataInfo),
}) {}

/**
 * Sent unasked when a growth line is activated, after a pill, and before the result of a try that advances the line.
 * Otherwise the old rank is announced and worn, and the page shows the old state until it is opened again.
 */
export class ResSendReslineInfoToClientMessage extends received(214102, {
  reslineType: VarInt,
  reslineDataInfo: ReslineDataInfo,
}) {}

/**
 * A negative model means that the look is taken off. Sent unasked when a player in sight changes the look of a growth
 * line, also to that player. Otherwise the old look stays.
 */
export class ResReslineIllusionToClientMessage extends received(214103, {
  reslineType: VarInt,
  playerId: Id,
  reslineModelid: Short,
  devourList: list(VarInt),
}) {}

/** `isSuccess` is 1 if the line has advanced. `exp` is the blessing after the try. */
export class ResReslineUpResultToClientMessage extends received(214104, {
  reslineType: VarInt,
  isSuccess: Byte,
  exp: VarInt,
  advanceNum: VarInt,
}) {}

/**
 * The line has been activated. Sent unasked when a growth line is activated. Otherwise its button is missing until the
 * next login.
 */
export class ResReslineAddToClientMessage extends received(214105, { reslineType: VarInt }) {}

/**
 * Sent unasked after a skill of a growth line has risen. Otherwise the page shows the old level until it is opened
 * again.
 */
export class ResReslineEquipSkillInfoToClientMessage extends received(214106, {
  reslineType: VarInt,
  euipSkillInfo: list(SkillInfo),
}) {}

export class ResReslineCuilianResultToClientMessage extends ignored(214107, {
  reslineType: VarInt,
  isSuccess: Byte,
  cuilianExp: VarInt,
  cuilianLv: VarInt,
}) {}

/**
 * Requests the state of the line `reslineType`. The client always sends `reslineModelid` 0, and the server ignores it.
 */
export class ReqSendReslineInfoToGameMessage extends request(214201, { reslineType: VarInt, reslineModelid: Byte }) {}

export class ReqReslineAddToGameMessage extends request(214202, { reslineType: VarInt }) {}

/**
 * `autoUp` 0: with material from the bag; 1: the server buys what is missing, for the currency `costType` (254 bound
 * gold, 255 gold); 2: many tries at once.
 */
export class ReqReslineStratumUpToGameMessage extends request(
  214203,
  {
    reslineType: VarInt,
    autoUp: Byte,
    costType: Byte,
  },
  {
    answer: ResReslineUpResultToClientMessage,
    isAnswerTo: (request, answer) => request.reslineType === answer.reslineType,
  },
) {}

/**
 * Wears the look of a rank; 0 or a negative model takes it off. Sent without a tap after each new rank or star, with
 * the newest look, and when the player mounts or dismounts.
 */
export class ReqReslineIllusionToGameMessage extends request(214204, { reslineType: Byte, reslineModelid: Short }) {}

export class ReqReslinekDevourToGameMessage extends request(214205, { reslineType: VarInt, resourseType: Byte }) {}

/** `type` 0 uses one skill book, 1 up to fifty. */
export class ReqReslineSkillUpByModelidToGameMessage extends request(214206, {
  reslineType: VarInt,
  type: Byte,
  skillModelId: VarInt,
}) {}

export class ReqReslineExtendToGameMessage extends request(214207, {
  reslineType: VarInt,
  opType: Byte,
  parameters: Str,
}) {}

export class ReqReslineCuilianToGameMessage extends request(214208, { reslineType: VarInt }) {}
