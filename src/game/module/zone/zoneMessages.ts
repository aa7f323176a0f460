import { Id, list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 155, manager: 'zone' });

/** `isFirst` 1: cleared at least once. The numbers are today's clears and bought runs. */
export class ZoneBasicInfo extends record({
  isFirst: VarInt,
  zoneModelid: VarInt,
  crossnum: VarInt,
  paynum: VarInt,
}) {}

/** All dungeons of one kind. */
export class ResZoneBasicInfoObtainToClientMessage extends received(155101, {
  zonetype: VarInt,
  zoneInfos: list(ZoneBasicInfo),
}) {}

/** Sent unasked at the end of a dungeon. Otherwise the player stays there. */
export class ResZoneClearanceToClientMessage extends received(155102, { zoneModelid: VarInt, time: VarInt }) {}

/** Sent unasked at the end of a dungeon. Otherwise the player stays there. */
export class ResZoneFailureToClientMessage extends received(155103, { zoneModelid: VarInt }) {}

/**
 * The wave, its remaining seconds (0: no limit) and its monsters: total, alive, and their models. Sent unasked for each
 * wave of a dungeon. Otherwise the tracker of the experience dungeon and the tower stays empty.
 */
export class ResZoneTrackingToClientMessage extends received(155104, {
  zoneModelid: VarInt,
  deployNum: VarInt,
  countdown: VarInt,
  monsterSum: VarInt,
  monsterNum: list(VarInt),
  monsterid: list(VarInt),
}) {}

/**
 * Type 0: seconds until the start. Sent unasked when a dungeon begins (`type` 0), and after a return to it (another
 * `type`). Otherwise auto-fight doesn't start by itself, and the tracker stays empty.
 */
export class ResZoneCountdownToClientMessage extends received(155105, {
  zoneModelid: VarInt,
  type: VarInt,
  time: VarInt,
}) {}

/** `fristRewardWave` has the waves whose first reward was claimed. */
export class ResExpZoneInfoToClientMessage extends received(155106, {
  nowWave: VarInt, // outside the dungeon the wave to fight next, from 1
  maxWave: VarInt,
  fristRewardWave: list(VarInt),
  challengeTimes: VarInt,
}) {}

/** 1: success; 2: failure. Sent unasked at the end of a dungeon. Otherwise the player stays there. */
export class ResExpZoneResultToClientMessage extends received(155107, { nowWave: VarInt, result: VarInt }) {}

export class ResClimbTowerZoneInfoToClientMessage extends ignored(155108, {
  nowWave: VarInt,
  maxWave: VarInt,
  fristRewardWave: list(VarInt),
  challengeTimes: VarInt,
}) {}

export class ResClimbTowerZoneResultToClientMessage extends ignored(155109, { nowWave: VarInt, result: VarInt }) {}

/** The best player in the tower; type 1: wears the champion's look. */
export class ResClimbTowerFasionToClientMessage extends ignored(155110, {
  type: VarInt,
  wingId: Id,
  wingName: Str,
  wingWave: VarInt,
}) {}

/** Sent without a tap at each fifth wave of the experience dungeon. */
export class ReqZoneBasicObtainToGameMessage extends request(
  155201,
  { zonetype: VarInt },
  {
    answer: ResZoneBasicInfoObtainToClientMessage,
    isAnswerTo: (request, answer) => request.zonetype === answer.zonetype,
  },
) {}

/**
 * The tower's button names the last floor cleared today, or the first: let the player enter the lowest that isn't
 * cleared. Sent without a tap when a step of the main quest takes place in a dungeon.
 */
export class ReqZoneEnterToGameMessage extends request(155202, { zoneModelid: VarInt }) {}

/** Clears a dungeon without a fight; 0 stands for the whole kind. */
export class ReqleZoneSweepToGameMessage extends request(155203, { zonetype: VarInt, zoneModelid: VarInt }) {}

/**
 * Go by the player's map: `zoneModelid` is that of the last `ResZoneTrackingToClientMessage` or
 * `ResZoneCountdownToClientMessage`, so it may be 0, or name an earlier dungeon. Sent without a tap when the time of a
 * dungeon's result window is over, and when the guild's quiz ends.
 */
export class ReqZoneOutToGameMessage extends request(155204, { zoneModelid: VarInt }) {}

/** Buys another run. */
export class ReqPayZoneToGameMessage extends request(155205, { zoneModelid: VarInt }) {}

export class ReqExpFirstRewardToGameMessage extends request(
  155206,
  { wave: VarInt },
  { answer: ResExpZoneInfoToClientMessage },
) {}

export class ReqClimbTowerFirstRewardToGameMessage extends request(155207, { wave: VarInt }) {}

/** Type 0 puts on the champion's look, 1 takes it off. */
export class ReqClimbTowerFasionToGameMessage extends request(155208, { modle: VarInt, type: VarInt }) {}
