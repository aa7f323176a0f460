import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { BossDamageInfo } from '#game/module/monster/monsterMessages';
import { PlayerAppearanceInfo } from '#game/module/player/playerRecords';
import { protocol } from '#game/net/protocol';
import {
  AnswerRankInfo,
  ApplyPlayerInfo,
  EventInfo,
  GuildBossAwardInfo,
  GuildConfig,
  GuildInfo,
  GuildSkillInfo,
  MemberInfo,
} from './guildRecords';

const { received, ignored, request } = protocol({ module: 111, manager: 'guild' });

/** All guilds, and those that the player has applied to. */
export class ResGuildGetGuildListToClientMessage extends received(111101, {
  guildList: list(GuildInfo),
  appliedGuildList: list(Id),
}) {}

/** All open applications to the player's guild. */
export class ResGuildApplyAddMessage extends received(111102, { applyPlayerInfoList: list(ApplyPlayerInfo) }) {}

/** Sent unasked when another player has invited this one. Otherwise no question appears. */
export class ResGuildInviteAddMessage extends received(111103, {
  guildId: Id,
  guildName: Str,
  inviteName: Str,
  inviteLevel: VarInt,
  inviteModeInfo: PlayerAppearanceInfo,
}) {}

export class ResGuildGetMemberListMessage extends received(111104, { memberList: list(MemberInfo) }) {}

export class ResGuildGetEventListMessage extends ignored(111105, { eventList: list(EventInfo) }) {}

/**
 * The player's own guild; the countdown is above 0 while it is being dissolved. Sent unasked after each login of a
 * guild's member, and when the guild changes. Otherwise no guild name is above the player until the guild window was
 * opened.
 */
export class ResGuildGuildInfoMessage extends received(111106, {
  guildInfo: GuildInfo,
  guildConfig: GuildConfig,
  memberInfo: MemberInfo,
  deleteCountdown: VarInt,
}) {}

/**
 * `handleType` 0: the player has joined a guild; 1: has left it; 2: the application has been received. Sent unasked
 * when the player has joined or left a guild. Otherwise a player who was expelled still sees the old one.
 */
export class ResGuildHandleResultMessage extends received(111108, { handleType: Byte, other: Str }) {}

/**
 * Announces a new application to the members who may accept it. Sent unasked when a player applies to the guild, to
 * those who may accept it. Otherwise the red dot comes at their next login.
 */
export class ResNoticeGuildBossApplyMessage extends received(111109, {
  applyPlayerInfo: ApplyPlayerInfo,
  inviteModeInfo: PlayerAppearanceInfo,
}) {}

/** A player in sight has joined or left a guild. */
export class ResRoundGuildChangeMessage extends received(111110, { playerId: Id, guildId: Id, guildName: Str }) {}

/** `playerName`: the player who made the last super summon. */
export class ResGuildForbiddenBossInfoMessage extends received(111111, {
  callTimes: VarInt,
  bossDie: VarInt,
  playerName: Str,
}) {}

export class ResGuildForbiddenDamageInfoMessage extends ignored(111113, { damageInfo: list(BossDamageInfo) }) {}

/**
 * `countdowm`: seconds until the boss leaves; 0: there is none. Sent unasked when the guild's boss appears and is gone,
 * and when a member arrives in its dungeon. Otherwise members don't walk to the boss, and don't see its time.
 */
export class ResGuildForbiddenZonePanelInfoMessage extends received(111114, {
  countdowm: VarInt,
  zhaohuanTime: VarInt,
  nextFlushTime: VarInt,
  zhaohuanState: VarInt,
  killNums: VarInt,
}) {}

export class ResGuildForbiddenZoneRewardInfoMessage extends ignored(111115, { zhenqi: VarInt, exp: VarInt }) {}

/** The boss has been summoned. */
export class ResBroadcastGuildForbiddenBossRefreshMessage extends received(111116, {}) {}

export class ResGuildBossAwardListMessage extends ignored(111117, {
  guildBossAwardInfoList: list(GuildBossAwardInfo),
}) {}

/** Seconds until the guild is dissolved; -1: it stays. */
export class ResGuildDeleteCountdownTimeMessage extends received(111118, { countdownTime: VarInt }) {}

export class ResGuildSkillInfoMessage extends received(111119, { skills: list(GuildSkillInfo) }) {}

/** 1: success. */
export class ResGuildSkillLevelUpResultMessage extends received(111120, { skill: GuildSkillInfo, result: VarInt }) {}

/** `state` 1: today's reward has been taken. */
export class ResWelfareStateMessage extends received(111121, { state: VarInt }) {}

/**
 * The reward of the quiz can be claimed. Sent unasked when a member arrives on the guild's map during its quiz.
 * Otherwise the reward can't be claimed.
 */
export class ResGuildAnswerDailyRewardMessage extends received(111126, {}) {}

export class ResRoundGuildAnnouncementChangeMessage extends received(111127, { announcement: Str }) {}

export class ResRejectApplicationGuildToPlayerMessage extends received(111128, { guildId: Id }) {}

/**
 * `sum`: correct answers of the whole guild. Sent unasked during the guild's quiz, after each correct answer. Otherwise
 * no answers are counted on screen.
 */
export class ResGuildAnswerRankMessage extends received(111129, { ranks: list(AnswerRankInfo), sum: VarInt }) {}

/** Reminds the members who may summon the boss. */
export class ResGuildBossZhaoHuanToClientMessage extends ignored(111130, {}) {}

/** `costType` 0: paid with silver; 1: paid with gold. */
export class ReqGuildCreateMessage extends request(111201, { guildName: Str, costType: Byte }) {}

/**
 * Sent without a tap after the player has applied to a guild, and after each `ResGuildGuildInfoMessage` while its page
 * is open.
 */
export class ReqGuildGetGuildListMessage extends request(111203, {}) {}

export class ReqGuildApplyAddMessage extends request(111204, { guildId: Id }) {}

export class ReqGuildInviteAddMessage extends request(111205, { InvitedPlayerId: Id }) {}

/**
 * Sent without a tap after the player has joined a guild, and after each `ResGuildGuildInfoMessage` while its page is
 * open.
 */
export class ReqGuildGetMemberListMessage extends request(111206, {}, { answer: ResGuildGetMemberListMessage }) {}

/** Answers an application; 1 accepts. */
export class ReqGuildAddMemberMessage extends request(111207, { guildId: Id, playerId: Id, argee: Byte }) {}

export class ReqGuildQuitMessage extends request(111208, {}) {}

export class ReqGuildChangePowerLevelMessage extends request(111210, { userId: Id, newPowerLevel: Byte }) {}

/** Expels a member. */
export class ReqGuildDeleteMemberMessage extends request(111211, { playerId: Id }) {}

export class ReqGuildConfigMessage extends request(111212, { config: GuildConfig }) {}

export class ReqGuildChangeAnnouncementMessage extends request(111213, { guildBulletin: Str }) {}

/** 1 dissolves the guild, 0 cancels that. */
export class ReqGuildDeleteGuildMessage extends request(111214, { type: VarInt }) {}

export class ReqGuildGetEventListMessage extends request(111215, {}) {}

export class ReqUpdateGuildInfoMessage extends request(111216, {}) {}

/** Sent without a tap after the player has joined a guild. */
export class ReqApplyListMessage extends request(111217, {}) {}

export class ReqLevelUpGuildMessage extends request(111218, {}) {}

export class ReqChangeGuildFlagMessage extends request(111219, { flagModel: VarInt }) {}

/** Answers an invitation; 1 accepts. */
export class ReqAgreeInviteMessage extends request(111220, { isAgree: Byte, inviteGuildId: Id }) {}

export class ReqGuildAutoDistributionMessage extends request(111222, { autoDistribution: Byte }) {}

/** Sent without a tap after each `ResGuildGuildInfoMessage` while its page is open. */
export class ReqGuildForbiddenBossInfoMessage extends request(111223, {}) {}

export class ReqGuildEnterForbiddenMessage extends request(111225, {}) {}

/** Summons the boss: 0 as usual, 1 as a super summon. */
export class ReqRefreshGuildForbiddenBossMessage extends request(111226, { refreshType: Byte }) {}

/**
 * Distributes the boss's items. `autoType` 0: to that player; 1: by time online; 2: by combat power; 3: by
 * contribution; 4: to anyone who took part.
 */
export class ReqDispatchItemMessage extends request(111227, {
  awardUniqueIds: list(Id),
  tempItemId: list(Id),
  toPlayerId: Id,
  autoType: VarInt,
}) {}

/**
 * Sent without a tap after the player has joined a guild, and after each `ResGuildGuildInfoMessage` while its page is
 * open.
 */
export class ReqGuildSkillInfoMessage extends request(111228, {}) {}

export class ReqGuildSkillLevelUpMessage extends request(111229, { skillModelId: VarInt }) {}

export class ReqWelfareStateMessage extends request(111230, {}) {}

/** Takes today's reward. */
export class ReqWelfareRewardStateMessage extends request(111231, {}) {}

export class ReqGuildAnswerDailyRewardMessage extends request(111235, {}) {}

export class ReqGuildAnswerQuestionMessage extends request(111236, { answer: Str }) {}

export class ReqGuildBossZhaoHuanToGameMessage extends request(111237, {}) {}

export class ReqSendGuildStoreItemsMessage extends request(111301, {}) {}

/** Puts items into the guild's warehouse. */
export class ReqDevoteItemMessage extends request(111302, { itemId: list(Id) }) {}

export class ReqExchangeItemMessage extends request(111303, { itemId: Id, num: VarInt }) {}

/** 1 deletes the item, 0 cancels that. */
export class ReqGuildDeleteItemMessage extends request(111304, { itemId: Id, isDelete: Byte }) {}

export class ResSendGuildStoreInfoMessage extends ignored(111401, { maxCell: VarInt, items: list(ItemInfo) }) {}

/** Type 1: newly gained. */
export class ResGuildItemAddMessage extends ignored(111402, { type: Byte, item: ItemInfo }) {}

export class ResGuildItemChangeMessage extends ignored(111403, { type: Byte, item: ItemInfo }) {}

export class ResGuildItemRemoveMessage extends ignored(111404, { itemId: Id }) {}
