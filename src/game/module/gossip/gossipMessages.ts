import { Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 106, manager: 'gossip' });

/** How often an activity has been done today, and how often it can be. */
export class GossipTaskInfo extends record({ model: VarInt, count: VarInt, countMax: VarInt }) {}

/**
 * `beadLevel` is the circle's level, `waerLevel` the one whose look is shown. `rewardIds` are the claimed daily
 * rewards, as indexes. Sent unasked after each daily activity, each claimed daily reward and each chosen look.
 * Otherwise the page shows the old state until it is opened again.
 */
export class ResGossipInfoMessage extends received(106101, {
  beadLevel: VarInt,
  waerLevel: VarInt,
  beadExp: VarInt,
  dailyExp: VarInt,
  rewardIds: list(VarInt),
  gossipTaskInfos: list(GossipTaskInfo),
}) {}

/** Sent unasked after each progress of a daily activity. Otherwise the open page stays as it was. */
export class ResGossipTaskChangeMessage extends received(106102, { gossipTaskInfo: GossipTaskInfo }) {}

export class ResGossipLevelUpMessage extends received(106103, { gossipLevel: VarInt }) {}

/** Sent unasked after each progress of a daily activity. Otherwise the open page stays as it was. */
export class ResGossipExpChangeMessage extends received(106104, { gossipExp: VarInt }) {}

/** Sent for each player in sight. */
export class ResBroadcastGossipLevelChangeMessage extends received(106105, { playerId: Id, gossipLevel: VarInt }) {}

export class ReqGossipInfoMessage extends request(106201, {}) {}

export class ReqGossipLevelUpMessage extends request(106202, {}) {}

/** `gossipId` is an index in the list of daily rewards. */
export class ReqGossipRewardMessage extends request(106203, { gossipId: VarInt }) {}

/** Chooses the look of this level. */
export class ReqGossipChangeMessage extends request(106204, { gossipLevel: VarInt }) {}

/** Used between servers only. */
export class ReqGossipVitalityFightToGameMessage extends request(106251, { vitalityType: VarInt, num: VarInt }) {}
