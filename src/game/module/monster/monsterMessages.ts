import { Byte, Id, list, Str, VarInt, VarLong } from '#engine/net/codec';
import { MonsterInfo } from '#game/module/map/mapRecords';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 114, manager: 'monster' });

/**
 * `type` 3: a world boss, 5: a guild's boss. `status` -1: killed for good, 0: alive, otherwise the seconds until it
 * returns.
 */
export class WGBossInfo extends record({
  type: Byte,
  monsterModelId: VarInt,
  mapModelId: VarInt,
  line: Byte,
  status: VarInt,
  /** HP that are left, in ten-thousandths. */
  bless: VarInt,
  killerId: Id,
  killerName: Str,
}) {}

/** `playerId` is 0 in rankings. */
export class BossDamageInfo extends record({ damage: VarLong, playerName: Str, playerId: Id, job: VarInt }) {}

/** x and y are a cell. `alive` 1: alive, 0: dead, 2: about to return. */
export class UndergroundBossInfo extends record({ modeldId: VarInt, x: VarInt, y: VarInt, alive: VarInt }) {}

/** Sent unasked when a monster's HP change. Otherwise its bar stays as it was. */
export class ResMonsterHpChangeMessage extends received(114101, { monsterId: Id, currentHp: VarLong }) {}

export class ResMonsterMaxHpChangeMessage extends received(114104, {
  monsterId: Id,
  currentHp: VarLong,
  maxHp: VarLong,
}) {}

export class ResMonsterSpeedChangeMessage extends received(114107, { monsterId: Id, speed: VarInt }) {}

/**
 * `die` 2: seems dead, 3: dead, 4: dead, and the client removes the body. `type` 1: it dies in a whirlwind. Sent
 * unasked when a monster dies. Otherwise it stays, and is attacked again.
 */
export class ResMonsterDieMessage extends received(114108, { monsterId: Id, die: Byte, killer: Id, type: Byte }) {}

export class ResMonsterReviveMessage extends received(114109, { monster: MonsterInfo }) {}

export class ResMonsterSayMessage extends received(114110, { monsterId: Id, saycontent: Str }) {}

/** `type` 1: double experience. `status` 1: on. `time` is in seconds. */
export class ResMonsterDoubleNoticeMessage extends ignored(114111, {
  type: Byte,
  status: Byte,
  content: Str,
  time: VarInt,
}) {}

/** Number of full health bars below the current one. */
export class ResMonsterHpRateChangeMessage extends received(114112, { monsterId: Id, currentHpRate: VarInt }) {}

/**
 * `type` and `bossType` are those of the request. `killBossNum`: bosses of this server that the player has killed
 * today.
 */
export class ResWGBossListToClientMessage extends received(114113, {
  type: Byte,
  bossType: Byte,
  worldbossList: list(WGBossInfo),
  killBossNum: Byte,
}) {}

/**
 * `notifyType` 1: the boss has returned, 2: it is dead. Sent unasked when a boss dies and when it returns. Otherwise
 * open pages show the old countdown.
 */
export class ResWGBossInfoToClientMessage extends received(114114, { wgBossInfo: WGBossInfo, notifyType: Byte }) {}

/** Highest damage first. `totalDamage` is in thousands. */
export class ResBossDamageInfosToClientMessage extends received(114115, {
  BossDamageInfos: list(BossDamageInfo),
  monsterModelId: VarInt,
  totalDamage: VarInt,
}) {}

/**
 * `refreshTime` is a moment in Unix seconds, or a countdown in seconds. Sent unasked on arrival at the sword casting,
 * and after each death of a boss there. Otherwise the tracker is empty, and the player isn't led to a boss.
 */
export class ResUndergroundBossPanelInfosToClientMessage extends received(114116, {
  bossInfos: list(UndergroundBossInfo),
  refreshTime: VarInt,
}) {}

export class ResMyBossDamageInfoToClientMessage extends ignored(114117, {
  bossDamageInfo: BossDamageInfo,
  monsterModelId: VarInt,
  totalDamage: VarInt,
}) {}

export class ResUndergroundBossAllDieToClientMessage extends received(114118, {}) {}

/** `type` 3: world bosses, 5: bosses of guilds. `bossType` is a `q_boss_type`. 0 requests all. */
export class ReqQueryBossListMessage extends request(114201, { type: Byte, bossType: Byte }) {}

/** Unused. `type` 1: a dead monster attacks, 2: an invisible one. */
export class ReqErrorMonsterToGameMessage extends request(114202, { monsterId: Id, type: VarInt }) {}

/** Sent without a tap on arrival at a boss's map. */
export class ReqQueryBossAloneMessage extends request(114203, {
  monsterModel: VarInt,
  mapModel: VarInt,
  lineId: VarInt,
}) {}
