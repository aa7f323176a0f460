import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, unheeded, request } = protocol({ module: 154, manager: 'sign' });

/** The reward of a step, which goes by its seconds online. */
export class OnlineRewardInfo extends record({ timetype: VarInt, itemModelid: VarInt, itemnum: VarInt }) {}

/** How often the player has signed in, whether today, and for how many days he took the last extra reward. */
export class ResSendSignInfoToClientMessage extends received(154101, {
  signNum: Byte,
  isSign: Byte,
  rechargeSign: Byte,
  signSumAward: Byte,
  repairNums: Byte,
}) {}

/** A bit for each day taken, from the lowest. */
export class ResSendRechargeSignInfoToClientMessage extends unheeded(154102, {
  mark: VarInt,
  allRechargeDays: Byte,
}) {}

/** The seconds online today, and what has been taken for them. */
export class ResOnlineRewardsToClientMessage extends received(154104, {
  onlinetime: VarInt,
  infos: list(OnlineRewardInfo),
}) {}

export class ResExtractRewardToClientMessage extends received(154105, { infos: list(OnlineRewardInfo) }) {}

export class ResActivityOffLineToClientMessage extends unheeded(154106, { offLineTime: VarInt, awardState: VarInt }) {}

/** Type 1 asks about the days with a recharge. */
export class ReqSignInfoToGameMessage extends request(154201, { type: Byte }) {}

/** 0 signs in for that day, 1 takes the extra reward for so many days, 2 signs in once more. */
export class ReqSignToGameMessage extends request(154202, { type: Byte, signNum: Byte }) {}

export class ReqRepairSignToGameMessage extends request(154203, {}) {}

export class ReqRechargeSignToGameMessage extends request(154204, { signDay: Byte }) {}

export class ReqGetOnlineRewardsToGameMessage extends request(154206, { time: VarInt }) {}

export class ReqOpenOnlineRewardsToGameMessage extends request(154207, {}) {}

/** 1 experience, 2 gold, 3 items. */
export class ReqGetActivityOffLineRewardsToGameMessage extends request(154208, { type: Byte }) {}
