import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 187, manager: 'vacant' });

/** `maxVacantId` is the highest floor ever cleared, `nowVacantId` the highest since the last reset. */
export class VacantInfo extends record({
  useResetNum: VarInt,
  resetNum: VarInt,
  maxVacantId: VarInt,
  nowVacantId: VarInt,
  resetFlage: Byte,
  finishVacantIds: list(VarInt),
}) {}

/** Floors of a day, counted from 1970, whose rewards can still be claimed. */
export class VacantMopUpInfo extends record({ day: VarInt, startVacantId: VarInt, endVacantId: VarInt }) {}

/** The player who has come furthest on the whole server, and the player's own progress. */
export class ResVacantInfoToClientMessage extends received(187101, {
  firstName: Str,
  firstId: Id,
  maxVacantId: VarInt,
  vacantInfo: VacantInfo,
}) {}

/** `isMaxRecord` is 1 if no other player on the server has cleared a higher floor. */
export class ResVacantfinishToClientMessage extends ignored(187102, { vacantId: VarInt, isMaxRecord: VarInt }) {}

export class ResVacantMopUpResultToClientMessage extends ignored(187103, { itemInfos: list(TempItemInfo) }) {}

export class ResVacantBossSpeakToClientMessage extends ignored(187104, {}) {}

export class ResVacantEnterToClientMessage extends ignored(187105, { vacantId: VarInt, creatTime: VarInt }) {}

export class ResVacantMopUpInfoToClientMessage extends ignored(187106, { vacantMopUplist: list(VacantMopUpInfo) }) {}

export class ReqVacantInfoToGameMessage extends request(187201, {}) {}

export class ReqVacantOpenToGameMessage extends request(187202, {}) {}

export class ReqVacantAwardToGameMessage extends request(187203, { vacantId: VarInt }) {}

export class ReqVacantResetToGameMessage extends request(187204, {}) {}

export class ReqVacantMopUpToGameMessage extends request(187205, {}) {}

/** `type` 0: the same floor again, 1: the next floor. */
export class ReqVacantOpenAgainToGameMessage extends request(187206, { type: VarInt }) {}

export class ReqVacantMopUpAwardToGameMessage extends request(187207, {}) {}
