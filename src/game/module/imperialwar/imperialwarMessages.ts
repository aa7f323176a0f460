import { Byte, Id, list, Short, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, ignored, request } = protocol({ module: 126, manager: 'imperialwar' });

/** The player who holds the seal, and since how many seconds. */
export class ImperialWarInfo extends record({
  guildId: Id,
  holdername: Str,
  holderId: Id,
  holdertime: VarInt,
  warendtime: VarInt,
}) {}

export class WarRewardInfo extends record({ zhenqi: VarInt, exp: VarInt }) {}

/** `type` 1: guild leader; 2: the leader's spouse; 3: grand tutor; 4: chancellor; 5: minister; 6: grand commandant. */
export class ImperialGuildPositionInfo extends record({
  type: VarInt,
  playerId: Id,
  playerName: Str,
  rewardstate: VarInt,
}) {}

/** `occupyTime`: days for which the guild has held the city. */
export class ResImperialWarPanelInfoMessage extends ignored(126101, {
  guildId: Id,
  guildName: Str,
  occupyTime: VarInt,
  imperialGuildPositionInfos: list(ImperialGuildPositionInfo),
}) {}

export class ResImperialWarFightInfoMessage extends ignored(126102, { warInfo: ImperialWarInfo }) {}

export class ResWarRewardInfoMessage extends ignored(126103, { warRewardInfo: WarRewardInfo }) {}

/** Position of the seal. */
export class ResImperialWarYuxPosMessage extends ignored(126104, { mx: Short, my: Short }) {}

/** A siege engine has fired at that position. */
export class ResImperialWarCarFightResultToClinetMessage extends ignored(126105, {
  modelId: VarInt,
  x: Short,
  y: Short,
  playerId: Id,
}) {}

/** `type` 0: the seal has been taken; 1: it has been put back. */
export class ResImperialWarYuxTeXiaoToClinetMessage extends ignored(126106, { type: Byte, name: Str }) {}

export class ReqImperialWarPanelInfoMessage extends request(126201, {}) {}

export class ReqEnterImperialWarMapMessage extends request(126202, {}) {}

export class ReqQuitImperialWarMapMessage extends request(126203, {}) {}

export class ReqGetImperialWarRewardMessage extends request(126204, {}) {}

/** Asks what the siege engine would hit. */
export class ReqImperialWarCarInAdvanceToGameMessage extends request(126205, {
  npcid: VarInt,
  type: Byte,
  x: VarInt,
  y: VarInt,
}) {}

export class ReqImperialWarCarFightToGameMessage extends request(126206, {
  npcid: VarInt,
  type: Byte,
  x: VarInt,
  y: VarInt,
}) {}

export class ReqSetImperialGuildPositionMessage extends request(126207, { type: VarInt, playerId: Id }) {}
