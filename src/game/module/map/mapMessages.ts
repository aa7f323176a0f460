import { Byte, Id, list, Str, VarInt } from '#engine/net/codec';
import { Position } from '#engine/net/position';
import { protocol } from '#game/net/protocol';
import {
  DoubleRepairInfo,
  DropGoodsInfo,
  EffectInfo,
  GridCoordinate,
  MonsterInfo,
  NpcInfo,
  PetInfo,
  PlayerInfo,
  ShowEffectInfo,
} from './mapRecords';

const { received, request } = protocol({ module: 101, manager: 'map' });

export class ResRoundPlayerMessage extends received(101101, { player: PlayerInfo }) {}

export class ResRoundMonsterMessage extends received(101102, { monster: MonsterInfo }) {}

export class ResRoundGoodsMessage extends received(101103, { goods: DropGoodsInfo }) {}

export class ResRoundPetMessage extends received(101104, { pet: PetInfo }) {}

export class ResRoundPlayerDisappearMessage extends received(101105, { playerIds: list(Id) }) {}

export class ResRoundMonsterDisappearMessage extends received(101106, { monstersIds: list(Id) }) {}

export class ResRoundGoodsDisappearMessage extends received(101107, { goodsIds: list(Id) }) {}

export class ResRoundPetDisappearMessage extends received(101108, { petIds: list(Id) }) {}

export class ResSetPositionMessage extends received(101109, { personId: Id, position: Position }) {}

/** An older form of `ResNewRunPositionsMessage`: `positions` are coded steps. */
export class ResRunPositionsMessage extends received(101110, {
  personId: Id,
  position: Position,
  positions: list(Byte),
}) {}

/** Sent unasked when a monster in sight runs. Otherwise it stands still. */
export class ResMonsterRunPositionsMessage extends received(101111, {
  monsterId: Id,
  position: Position,
  positions: list(Byte),
}) {}

/**
 * A jump between two positions. `state` 1: a jump, 3: a flight. Sent unasked when a player jumps or flies, also to that
 * player. Otherwise the player stays on the ground.
 */
export class ResPlayerJumpPositionsMessage extends received(101112, {
  personId: Id,
  state: Byte,
  time: VarInt,
  positions: list(Position),
}) {}

export class ResStartBlockMessage extends received(101113, { personId: Id }) {}

export class ResStopBlockMessage extends received(101114, { personId: Id }) {}

export class ResMonsterStopMessage extends received(101115, { monsterId: Id, position: Position }) {}

/** A player stops at `position`. For the player's own role it also ends the move that the server has refused. */
export class ResPlayerStopMessage extends received(101116, { personId: Id, position: Position }) {}

export class ResChangeMapMessage extends received(101117, { type: Byte, mapId: VarInt }) {}

export class ResWeaponChangeMessage extends received(101118, {
  personId: Id,
  weaponId: VarInt,
  weaponStreng: Byte,
  expandlevel: Byte,
}) {}

export class ResArmorChangeMessage extends received(101119, { personId: Id, armorId: VarInt }) {}

export class ResEnterMapMessage extends received(101120, { line: VarInt, pos: Position }) {}

export class ResPetStopMessage extends received(101121, { petId: Id, position: Position }) {}

export class ResPetRunPositionsMessage extends received(101122, {
  petId: Id,
  position: Position,
  positions: list(Byte),
}) {}

/**
 * Another player stops at `position`. Sent unasked when a player in sight stops before the end of a run. Otherwise that
 * player runs on.
 */
export class ResPlayerRunEndMessage extends received(101123, { personId: Id, position: Position }) {}

export class ResSendLinesMessage extends received(101124, { lines: list(VarInt) }) {}

/**
 * All objects that have come into sight, and the ids of those that have left it. Sent unasked when objects come into
 * sight or leave it. Otherwise they are missing, or stay.
 */
export class ResRoundObjectsMessage extends received(101125, {
  player: list(PlayerInfo),
  playerIds: list(Id),
  monster: list(MonsterInfo),
  monstersIds: list(Id),
  goods: list(DropGoodsInfo),
  goodsIds: list(Id),
  npcs: list(NpcInfo),
  npcid: list(Id),
  Effect: list(EffectInfo),
  effectid: list(Id),
}) {}

/**
 * Sent unasked when a teleport is refused. Otherwise the player still goes to the old target when coming to that map.
 */
export class ResChangeMapFailedMessage extends received(101126, {}) {}

export class ResChangeDirectMessage extends received(101127, { personId: Id, dir: Byte }) {}

export class ResChangePositionMessage extends received(101128, { personId: Id, position: Position }) {}

export class ResRoundNpcMessage extends received(101129, { npc: NpcInfo }) {}

export class ResRoundNpcDisappearMessage extends received(101130, { npcids: list(Id) }) {}

export class ResRoundEffectMessage extends received(101131, { Effect: EffectInfo }) {}

export class ResRoundEffectDisappearMessage extends received(101132, { effectid: list(Id) }) {}

export class ResPetJumpPositionsMessage extends received(101133, {
  petId: Id,
  state: Byte,
  time: VarInt,
  positions: list(Position),
}) {}

export class ResPetTranMoveMessage extends received(101134, { petId: Id, position: Position }) {}

export class ResJumpSetPositionMessage extends received(101135, { personId: Id, position: Position }) {}

/** `type` 0 opens the cells, 1 blocks them. */
export class ResDynamicgridsMessage extends received(101136, {
  grids: list(GridCoordinate),
  type: VarInt,
  all: VarInt,
}) {}

/**
 * Another player runs along `positions`. An empty list stops the player wherever the figure is by then: to stop it at a
 * place, send `ResPlayerRunEndMessage`. Sent unasked when another player in sight runs. Otherwise that player stands
 * still.
 */
export class ResNewRunPositionsMessage extends received(101137, {
  personId: Id,
  position: Position,
  positions: list(Position),
}) {}

export class ResChangeSexMessage extends received(101138, {
  personId: Id,
  weapon: VarInt,
  armor: VarInt,
  avatar: VarInt,
  sex: Byte,
}) {}

/** `percent` is in ten-thousandths. */
export class ResMoveSpeedCorrectionPercentMessage extends received(101139, { percent: VarInt }) {}

export class ResShowEffectToClientMessage extends received(101140, { showeffectinfo: ShowEffectInfo }) {}

export class ResDoubleRepairInfosToClientMessage extends received(101141, {
  doubleRepairInfos: list(DoubleRepairInfo),
}) {}

export class ResTaskMoveToClientMessage extends received(101142, { taskmodel: VarInt, position: Position }) {}

export class ResRoundPlayerFashionMessage extends received(101143, { pid: Id, fashionId: list(VarInt) }) {}

export class ResRoundPlayerChangeNameMessage extends received(101144, { pid: Id, name: Str }) {}

export class ResRoundPlayerChangeJobMessage extends received(101145, { pid: Id, job: Byte }) {}

export class ResNPCRunPositionsMessage extends received(101146, {
  npcId: Id,
  position: Position,
  positions: list(Byte),
}) {}

export class ResMomentMoveMessage extends received(101147, { personId: Id, position: Position }) {}

/**
 * A player passes a jump point; `position` is its far end. Sent unasked when a player passes a jump point, also to that
 * player. Otherwise the player stays on this side.
 */
export class ResRoundJumpTransMessage extends received(101148, { personId: Id, position: Position }) {}

export class ResMonsterJumpPositionsMessage extends received(101149, {
  monsterId: Id,
  time: VarInt,
  positions: list(Position),
}) {}

/** `type` 1: the monster jumps in from `start`. */
export class ResMonsterRefreshSpecialEffectsMessage extends received(101150, {
  monsterInfo: MonsterInfo,
  start: Position,
  type: VarInt,
  parm: VarInt,
}) {}

/** An older form of `ReqNewRunningMessage`: `positions` are coded steps. */
export class ReqRunningMessage extends request(101201, {
  position: Position,
  positions: list(Byte),
  force: Byte,
  test: Byte,
}) {}

export class ReqJumpMessage extends request(101202, {
  type: Byte,
  positions: list(Position),
  force: Byte,
  test: Byte,
}) {}

export class ReqStartBlockMessage extends request(101203, {}) {}

export class ReqStopBlockMessage extends request(101204, {}) {}

/** Sent without a tap before an attack, and after the first `ResSetPositionMessage` that follows a move. */
export class ReqPlayerStopMessage extends request(101205, { position: Position }) {}

/** Unused: the server itself notices a player on a transfer point. */
export class ReqChangeMapByMoveMessage extends request(101206, { line: VarInt, tranId: VarInt }) {}

/** Sent when another map has been loaded. For the first map after a login, `ReqLoadFinishMessage` is sent instead. */
export class ReqLoadFinishForChangeMapMessage extends request(101207, { width: VarInt, height: VarInt }) {}

export class ReqEnterMapMessage extends request(101208, { width: VarInt, height: VarInt }) {}

export class ReqNpcTransMessage extends request(101209, { npcId: VarInt, mapId: VarInt, pos: Position }) {}

/** Teleports the player to the map's entrance. */
export class ReqGoldMapTransMessage extends request(101210, { mapId: VarInt }) {}

export class ReqGetLinesMessage extends request(101211, {}) {}

export class ReqSelectLineMessage extends request(101212, { line: VarInt }) {}

export class ReqChangeDirectMessage extends request(101213, { dir: Byte }) {}

export class ReqMonsterInfoMessage extends request(101214, { monsterId: Id }) {}

/**
 * The player runs from `position` along `positions`. `test` 1: towards a target to attack, the captain, or a drop in an
 * exit; then no exit takes the player to another map.
 */
export class ReqNewRunningMessage extends request(101215, {
  position: Position,
  positions: list(Position),
  force: Byte,
  test: Byte,
}) {}

/**
 * Teleports the player to a position on any map. `mapLine` 0: the server chooses the copy of the map. Sent without a
 * tap when a quest begins whose target is on another map.
 */
export class ReqSmallFlyShoesMessage extends request(101216, {
  autoGold: Byte,
  mapModel: VarInt,
  mapLine: VarInt,
  position: Position,
}) {}

export class ReqTaskMoveToGameMessage extends request(101217, { taskModelID: VarInt, type: Byte }) {}

/** `transId` is the id of a jump point. Sent without a tap when the player steps on a jump point. */
export class ReqJumpTransMessage extends request(101218, { transId: VarInt }) {}

export class ReqSameMapFlyMoveMessage extends request(101219, { position: Position }) {}

/** Sent without a tap when the sword casting ends. */
export class ReqReturnToPreviousMapMessage extends request(101220, {}) {}

/** The player's position as the server knows it, to find differences. */
export class ResSynPlayerPositionMessage extends received(101701, { position: Position }) {}

export class ResSynMonsterPositionMessage extends received(101702, { monsterId: Id, position: Position }) {}

export class ResMapBlocksMessage extends received(101703, { blocks: list(VarInt) }) {}
