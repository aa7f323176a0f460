import { Byte, Id, list, Str, VarInt, VarLong } from '#engine/net/codec';
import { MonsterInfo } from '#game/module/map/mapRecords';
import { protocol } from '#game/net/protocol';

const { record, received, unheeded, request } = protocol({ module: 114, manager: 'monster' });

/** Type 3 is a boss of the world, 5 of a guild. Status -1: killed for good; 0: alive; else seconds until it is back. */
export class WGBossInfo extends record({
  type: Byte,
  monsterModelId: VarInt,
  mapModelId: VarInt,
  line: Byte,
  status: VarInt,
  /** Hit points left, in ten-thousandths. */
  bless: VarInt,
  killerId: Id,
  killerName: Str,
}) {}

/** The id is 0 in rankings. */
export class BossDamageInfo extends record({ damage: VarLong, playerName: Str, playerId: Id, job: VarInt }) {}

/** Its cell, and 1 while it lives, 0 when it is dead, 2 shortly before it is back. */
export class UndergroundBossInfo extends record({ modeldId: VarInt, x: VarInt, y: VarInt, alive: VarInt }) {}

export class ResMonsterHpChangeMessage extends received(114101, { monsterId: Id, currentHp: VarLong }) {}

export class ResMonsterMaxHpChangeMessage extends received(114104, {
  monsterId: Id,
  currentHp: VarLong,
  maxHp: VarLong,
}) {}

export class ResMonsterSpeedChangeMessage extends received(114107, { monsterId: Id, speed: VarInt }) {}

/** 2 seems dead, 3 is dead, 4 is dead and cleared away by the client. Type 1 is the end in a whirlwind. */
export class ResMonsterDieMessage extends received(114108, { monsterId: Id, die: Byte, killer: Id, type: Byte }) {}

export class ResMonsterReviveMessage extends received(114109, { monster: MonsterInfo }) {}

export class ResMonsterSayMessage extends received(114110, { monsterId: Id, saycontent: Str }) {}

/** Type 1 doubles experience; status 1 is on; the time is in seconds. */
export class ResMonsterDoubleNoticeMessage extends unheeded(114111, {
  type: Byte,
  status: Byte,
  content: Str,
  time: VarInt,
}) {}

/** How many bars its hit points fill. */
export class ResMonsterHpRateChangeMessage extends received(114112, { monsterId: Id, currentHpRate: VarInt }) {}

/** The first two are those of the request; then the bosses, and how many of this server the player has killed today. */
export class ResWGBossListToClientMessage extends received(114113, {
  type: Byte,
  bossType: Byte,
  worldbossList: list(WGBossInfo),
  killBossNum: Byte,
}) {}

/** 1 tells that it is back, 2 that it is dead. */
export class ResWGBossInfoToClientMessage extends received(114114, { wgBossInfo: WGBossInfo, notifyType: Byte }) {}

/** The highest first; the total is in thousands. */
export class ResBossDamageInfosToClientMessage extends received(114115, {
  BossDamageInfos: list(BossDamageInfo),
  monsterModelId: VarInt,
  totalDamage: VarInt,
}) {}

export class ResUndergroundBossPanelInfosToClientMessage extends received(114116, {
  bossInfos: list(UndergroundBossInfo),
  refreshTime: VarInt,
}) {}

export class ResMyBossDamageInfoToClientMessage extends unheeded(114117, {
  bossDamageInfo: BossDamageInfo,
  monsterModelId: VarInt,
  totalDamage: VarInt,
}) {}

export class ResUndergroundBossAllDieToClientMessage extends received(114118, {}) {}

/** Type 3 asks for the world's, 5 for the guilds'; the boss type is a `q_boss_type`. 0 asks for all. */
export class ReqQueryBossListMessage extends request(114201, { type: Byte, bossType: Byte }) {}

/** Unused. 1: a dead monster attacks; 2: an unseen one. */
export class ReqErrorMonsterToGameMessage extends request(114202, { monsterId: Id, type: VarInt }) {}

export class ReqQueryBossAloneMessage extends request(114203, {
  monsterModel: VarInt,
  mapModel: VarInt,
  lineId: VarInt,
}) {}
