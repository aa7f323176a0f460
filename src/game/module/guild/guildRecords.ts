import { Byte, Id, list, Str, VarInt, VarLong } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { BossDamageInfo } from '#game/module/monster/monsterMessages';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 111, manager: 'guild' });

/** `memberFightPower` is in ten thousands. */
export class GuildInfo extends record({
  guildId: Id,
  guildName: Str,
  isImperialGuild: Byte,
  guildFlagId: VarInt,
  bangZhuid: Id,
  bangZhuName: Str,
  bangZhuLevel: VarInt,
  bangZhuOnline: Byte,
  guildAnnouncement: Str,
  guildAnnouncementTime: VarInt,
  memberNum: VarInt,
  memberFightPower: VarLong,
  createTime: VarInt,
  exp: VarInt,
  level: VarInt,
  autoJoin: Byte,
  fieldCount: VarInt,
}) {}

/** Who can join without approval, and whether the boss's rewards are distributed automatically. */
export class GuildConfig extends record({
  autoJoin: Byte,
  vipAutoJoin: Byte,
  levelLimit: VarInt,
  autoDistribution: Byte,
}) {}

/** `guildPowerLevel` is the office: 0 guild leader, 1 deputy, 2 elite member, 127 ordinary member. */
export class MemberInfo extends record({
  playerId: Id,
  job: Byte,
  viplevel: Byte,
  platVip: VarInt,
  drumelDomain: VarInt,
  playerName: Str,
  mapModelId: VarInt,
  level: VarInt,
  guildPowerLevel: Byte,
  addTime: VarInt,
  lastOnlineTime: VarInt,
  fightPower: VarLong,
  isOnline: Byte,
  devoteValue: VarInt,
  onlineRate: VarInt,
}) {}

/** `applyTime` is a 64-bit number. */
export class ApplyPlayerInfo extends record({
  applyerId: Id,
  applyerName: Str,
  applyerLevel: VarInt,
  fightPower: VarLong,
  applyTime: Id,
}) {}

export class GuildSkillInfo extends record({ skillModel: VarInt, level: VarInt }) {}

export class AnswerRankInfo extends record({ playerName: Str, num: VarInt }) {}

export class EventInfo extends record({ eventId: Id, messageTime: VarInt, messageType: Str, message: Str }) {}

/** The rewards of a boss for the guild. `bossType` 0: a world boss, 1: a boss in a dungeon. */
export class GuildBossAwardInfo extends record({
  uniqueId: Id,
  monsterModel: VarInt,
  remainTime: VarInt,
  bossType: Byte,
  damageInfoList: list(BossDamageInfo),
  itemList: list(TempItemInfo),
}) {}
