import { list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 153, manager: 'achievement' });

/** The player's progress in one kind of deed. Several achievements may count the same kind. */
export class AchievementInfo extends record({ achievementType: VarInt, value: VarInt }) {}

export class ResSendAchievementDataInfoMessage extends received(153101, {
  rewardAchievementIds: list(VarInt),
  achievementDataInfo: list(AchievementInfo),
}) {}

/**
 * Sent unasked when an achievement is reached, after `ResAchievementChangeToClientMessage`. Otherwise no strip
 * announces it.
 */
export class ResSendFinishAchievementMessage extends received(153102, { achievementId: list(VarInt) }) {}

export class ResSendGetAchievementAwardMessage extends received(153103, { achievementId: VarInt }) {}

/** Sent unasked after each login and each claim. Otherwise the achievement window shows 0 points. */
export class ResAchievementPointToClientMessage extends received(153104, { achievementPoint: VarInt }) {}

export class ResAchievementChangeToClientMessage extends received(153105, { achievementDataInfo: AchievementInfo }) {}

export class ReqSendAchievementDataInfoMessage extends request(153201, {}) {}

export class ReqSendGetAchievementAwardMessage extends request(153202, { achievementId: VarInt }) {}
