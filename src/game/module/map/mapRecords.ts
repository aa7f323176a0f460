import { Byte, Id, list, Str, VarInt, VarLong } from '#engine/net/codec';
import { Position } from '#engine/net/position';
import { BuffInfo } from '#game/module/buff/buffMessages';
import { ShowIllusionInfo } from '#game/module/illusion/illusionMessages';
import { PlayerResLineInfo } from '#game/module/player/playerRecords';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 101, manager: 'map' });

/** Another player on the map. If there are `positions`, the player runs along them from x, y. */
export class PlayerInfo extends record({
  personId: Id,
  viplevel: Byte,
  name: Str,
  level: VarInt,
  x: VarInt,
  y: VarInt,
  hp: VarLong,
  maxHp: VarLong,
  serverKey: VarInt,
  speed: VarInt,
  state: VarInt,
  job: Byte,
  curFashion: list(VarInt),
  webname: Str,
  dir: Byte,
  positions: list(Position),
  team: Id,
  guildid: Id,
  guildName: Str,
  killnum: Byte,
  isGreyname: Byte,
  buffs: list(BuffInfo),
  useTitleModel: VarInt,
  spouseName: Str,
  platformVip: Byte,
  domain: Byte,
  faction: Byte,
  playerResLineInfo: list(PlayerResLineInfo),
  disguiseId: Byte,
  armorShowId: Byte,
  gossipLevel: VarInt,
  headTitleId: Byte,
  fightpower: VarLong,
  reincarnatelv: VarInt,
  showIllusionInfo: list(ShowIllusionInfo),
  marryExteriorId: VarInt,
  innateModel: VarInt,
}) {}

/** `positions` are coded steps from the cell of x, y. */
export class MonsterInfo extends record({
  monsterId: Id,
  monsterModelId: VarInt,
  monsterName: Str,
  monsterRes: Str,
  monsterIcon: Str,
  friend: Byte,
  friendPara: Str,
  level: VarInt,
  mapId: VarInt,
  x: VarInt,
  y: VarInt,
  hp: VarLong,
  maxHp: VarLong,
  speed: VarInt,
  dir: Byte,
  positions: list(Byte),
  hprate: Byte, // full health bars below the current one
  buffs: list(BuffInfo),
}) {}

/** Also created by the client, for companions that the server doesn't know. */
export class PetInfo extends record({
  petId: Id,
  petModelId: VarInt,
  ownerId: Id,
  ownerName: Str,
  level: VarInt,
  x: VarInt,
  y: VarInt,
  hp: VarInt,
  maxHp: VarInt,
  speed: VarInt,
  dir: Byte,
  positions: list(Byte),
  buffs: list(BuffInfo),
}) {}

/** If `ownerId` is 0, any player can take it. */
export class DropGoodsInfo extends record({
  dropGoodsId: Id,
  itemModelId: VarInt,
  num: VarInt,
  ownerId: Id,
  dropTime: VarInt,
  intensify: Byte,
  attributs: Byte,
  x: VarInt,
  y: VarInt,
}) {}

export class NpcInfo extends record({
  npcId: Id,
  npcModelId: VarInt,
  npcName: Str,
  npcRes: Str,
  npcIcon: Str,
  x: VarInt,
  y: VarInt,
  hp: VarInt,
  maxHp: VarInt,
  state: Byte,
  speed: VarInt,
  dir: Byte,
  positions: list(Byte),
}) {}

export class EffectInfo extends record({
  effectId: Id,
  effectModelId: VarInt,
  type: Byte,
  x: VarInt,
  y: VarInt,
  play: VarInt,
  target: Id,
}) {}

/** Counted in cells, not in pixels. */
export class GridCoordinate extends record({
  x: VarInt,
  y: VarInt,
}) {}

/** `type` 1: on the ground, 2: on a player, 3: on a monster, 4: loss of HP. */
export class ShowEffectInfo extends record({
  type: Byte,
  id: Id,
  effectid: VarInt,
  x: VarInt,
  y: VarInt,
  param: VarInt,
}) {}

export class DoubleRepairInfo extends record({
  sourceid: Id,
  targetid: Id,
}) {}
