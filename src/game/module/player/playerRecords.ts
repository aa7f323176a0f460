import { Byte, Id, list, Short, Str, UShort, VarInt, VarLong } from '#engine/net/codec';
import { EnumItemType } from '#game/data/enumItemType';
import { ArmorEquipInfo } from '#game/module/armor/armorMessages';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { EquipDazzlingInfo } from '#game/module/dazzling/dazzlingMessages';
import { DisguiseInfo } from '#game/module/disguise/disguiseMessages';
import { EquipPosSuitInfo, RefineSysInfo } from '#game/module/equiprefine/equipRefineMessages';
import { GemInfo } from '#game/module/gem/gemMessages';
import { GodArmDataInfo } from '#game/module/godarm/godarmMessages';
import { IllusionDataInfo, ShowIllusionInfo } from '#game/module/illusion/illusionMessages';
import { ReslineDataInfo } from '#game/module/resline/reslineMessages';
import { SkillInfo } from '#game/module/skill/skillMessages';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 103, manager: 'player', lists: UShort });

/** `type` is an `EnumAttribute`. */
export class FightAttributeInfo extends record({
  type: VarInt,
  value: VarLong,
}) {}

/** `type` is an `EnumBaseAttribute`. */
export class BasisAttriInfo extends record({
  type: VarInt,
  value: VarLong,
}) {}

/** `type` is an `EnumMoney`, most of which are negative. */
export class CurrencyInfo extends record({
  type: VarInt,
  value: VarInt,
}) {}

/** The rank shown. From 128 on the growth line is hidden, and 256 minus the byte was its last rank. */
export class PlayerResLineInfo extends record({
  type: Byte,
  modelid: Byte,
}) {}

/** How many items of this model the role has used. */
export class PlayerUseItem extends record({
  itemModelId: VarInt,
  itemNum: VarInt,
}) {}

export class PlayerAppearanceInfo extends record({
  job: Byte,
  disguiseId: VarInt,
  armorId: VarInt,
  weaponRideid: VarInt,
}) {}

/** Worn gear of one item type. */
export class PlayerEquipsInfo extends record({
  equips: list(ItemInfo),
  equipType: VarInt,
}) {}

/** The player's own role. */
export class MyPlayerInfo extends record({
  personId: Id,
  name: Str,
  mapModelId: VarInt,
  x: Short,
  y: Short,
  dir: Byte,
  exp: VarLong,
  pkState: VarInt,
  nonage: Byte,
  attributeList: list(FightAttributeInfo),
  basisAttriInfos: list(BasisAttriInfo),
  currencyInfos: list(CurrencyInfo),
  job: Byte,
  curFashion: list(VarInt),
  fightpower: VarLong,
  viplevel: Byte,
  gmLevel: Byte,
  cellnum: Short, // open cells of the bag
  guildId: Id,
  playerEquipInfos: list(PlayerEquipsInfo),
  items: list(ItemInfo),
  killnum: Byte,
  isGreyname: Byte,
  playerUseItems: list(PlayerUseItem),
  useTitleModel: VarInt,
  spouseName: Str,
  serverKey: VarInt,
  playerResLineInfo: list(PlayerResLineInfo),
  disguiseId: Byte,
  armorShowId: Byte,
  headTitleId: Byte,
  gossipLevel: VarInt,
  suitRank: VarInt,
  reincarnatelv: VarInt,
  showIllusionInfo: list(ShowIllusionInfo),
  marryExteriorId: VarInt,
  innateModel: VarInt,
}) {}

/** Another player's record, as far as others may see it. */
export class PlayerBriefInfo extends record({
  playerid: Id,
  playerName: Str,
  serverid: VarInt,
  fightpower: VarLong,
  level: VarInt,
  job: Byte,
  curFashion: list(VarInt),
  guildName: Str,
  playerSkillInfos: list(SkillInfo),
  fightAttributeInfos: list(FightAttributeInfo),
  basisAttriInfos: list(BasisAttriInfo),
  playerEquipInfos: list(PlayerEquipsInfo),
  playerUseItems: list(PlayerUseItem),
  spouseName: Str,
  marryItemId: VarInt,
  marryTime: VarInt,
  drumelDomain: VarInt,
  drumelVip: VarInt,
  disguiseId: Byte,
  armorShowId: Byte,
  headTitleId: Byte,
  useTitleModel: VarInt,
  reslineInfo: list(ReslineDataInfo),
  refineSysInfos: list(RefineSysInfo),
  gemInfos: list(GemInfo),
  equipSuitInfos: list(EquipPosSuitInfo),
  armorAttList: list(VarInt),
  armorActivateTime: VarInt,
  disguiseInfoList: list(DisguiseInfo),
  reincarnatelv: VarInt,
  godArmDataInfo: list(GodArmDataInfo),
  illusionDataInfos: list(IllusionDataInfo),
  wingModel: VarInt,
  armorEquipInfo: list(ArmorEquipInfo),
  marryExteriorId: VarInt,
  innateModel: VarInt,
  equipDazzlingInfo: list(EquipDazzlingInfo),
}) {
  /** The gear that the role wears itself. */
  get equips(): ItemInfo[] {
    return this.playerEquipInfos.find(({ equipType }) => equipType === EnumItemType.Equip)?.equips ?? [];
  }
}
