import { Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 106, manager: 'gossip' });

/** How often a kind of task has been done today, and how often it may be. */
export class GossipTaskInfo extends record({ model: VarInt, count: VarInt, countMax: VarInt }) {}

/** The level reached and the one whose look is worn; the rewards are places in the list of the day. */
export class ResGossipInfoMessage extends received(106101, {
  beadLevel: VarInt,
  waerLevel: VarInt,
  beadExp: VarInt,
  dailyExp: VarInt,
  rewardIds: list(VarInt),
  gossipTaskInfos: list(GossipTaskInfo),
}) {}

export class ResGossipTaskChangeMessage extends received(106102, { gossipTaskInfo: GossipTaskInfo }) {}

export class ResGossipLevelUpMessage extends received(106103, { gossipLevel: VarInt }) {}

export class ResGossipExpChangeMessage extends received(106104, { gossipExp: VarInt }) {}

/** Of anybody in sight. */
export class ResBroadcastGossipLevelChangeMessage extends received(106105, { playerId: Id, gossipLevel: VarInt }) {}

export class ReqGossipInfoMessage extends request(106201, {}) {}

export class ReqGossipLevelUpMessage extends request(106202, {}) {}

/** A place in the day's list of rewards. */
export class ReqGossipRewardMessage extends request(106203, { gossipId: VarInt }) {}

/** To wear the look of this level. */
export class ReqGossipChangeMessage extends request(106204, { gossipLevel: VarInt }) {}

/** Between servers. */
export class ReqGossipVitalityFightToGameMessage extends request(106251, { vitalityType: VarInt, num: VarInt }) {}
