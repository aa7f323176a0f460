import { EnumItemType } from '#game/data/enumItemType';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import type { DisguiseInfo } from '#game/module/disguise/disguiseMessages';
import type { EquipRefineInfo } from '#game/module/equiprefine/equipRefineMessages';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import type { ReslineDataInfo } from '#game/module/resline/reslineMessages';
import type { SkillInfo } from '#game/module/skill/skillMessages';
import type { WornGear } from '#game/utils/gearPower';
import { LocalPlayerGear, WornGearOf } from '#game/utils/wardrobe';

/** The item types of gear worn by the player and the book boy. */
export const gearTypes = [EnumItemType.Equip, EnumItemType.Equip_Shutong];

/** All of a player's possessions that give combat power. */
export interface Possessions {
  getLine(type: number): ReslineDataInfo | undefined;
  equips: readonly ItemInfo[];
  refinedSlots: readonly EquipRefineInfo[];
  /** The gems' models. */
  gemIds: readonly number[];
  /** Returns the worn gear of an item type, and what has been done to its slots. */
  getWardrobe(type: number): WornGear;
  skills: readonly SkillInfo[];
  disguises: readonly DisguiseInfo[];
}

export const OwnPossessions = (): Possessions => ({
  getLine: (type) => Mgr.resline.GetMgrByType(type).info,
  equips: Mgr.player.mainPlayer.equips,
  refinedSlots: Mgr.equipRefine.GetAllRefineStones(),
  gemIds: gearTypes.flatMap((type) => Mgr.gem.GetInlayStonesWithinItemType(type)).map(({ mid }) => mid),
  getWardrobe: LocalPlayerGear,
  skills: Mgr.skill.skillInfos.Values().map(({ _skillInfo }) => _skillInfo),
  disguises: Mgr.disguise.disguiseList ?? [],
});

export const PossessionsOf = (other: PlayerBriefInfo): Possessions => ({
  getLine: (type) => other.reslineInfo.find(({ reslineType }) => reslineType === type),
  equips: other.equips,
  refinedSlots: other.refineSysInfos.flatMap(({ equipRefinelList }) => equipRefinelList),
  gemIds: other.gemInfos.flatMap(({ gemModelList }) => gemModelList.map(({ gemModelId }) => gemModelId)),
  getWardrobe: (type) => WornGearOf(other, type),
  skills: other.playerSkillInfos,
  disguises: other.disguiseInfoList,
});
