import { EnumItemType } from '#game/data/enumItemType';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import type { DisguiseInfo } from '#game/module/disguise/disguiseMessages';
import type { EquipRefineInfo } from '#game/module/equiprefine/equipRefineMessages';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import type { ReslineDataInfo } from '#game/module/resline/reslineMessages';
import type { SkillInfo } from '#game/module/skill/skillMessages';
import type { Wardrobe } from '#game/utils/gearStrength';
import { OwnWardrobe, WardrobeOf } from '#game/utils/wardrobe';

/** The hero and his book boy. */
export const wearers = [EnumItemType.Equip, EnumItemType.Equip_Shutong];

/** What somebody's strength comes from, the player's own or another's. */
export interface Possessions {
  lineOf(type: number): ReslineDataInfo | undefined;
  equips: readonly ItemInfo[];
  refined: readonly EquipRefineInfo[];
  /** Their models. */
  gems: readonly number[];
  /** What is worn of a type, and what has been done to its places. */
  wardrobeOf(type: number): Wardrobe;
  skills: readonly SkillInfo[];
  disguises: readonly DisguiseInfo[];
}

export const OwnPossessions = (): Possessions => ({
  lineOf: (type) => Mgr.resline.GetMgrByType(type).info,
  equips: Mgr.player.mainPlayer.equips,
  refined: Mgr.equipRefine.GetAllRefineStones(),
  gems: wearers.flatMap((type) => Mgr.gem.GetInlayStonesWithinItemType(type)).map(({ mid }) => mid),
  wardrobeOf: OwnWardrobe,
  skills: Mgr.skill.skillInfos.Values().map(({ _skillInfo }) => _skillInfo),
  disguises: Mgr.disguise.disguiseList ?? [],
});

export const PossessionsOf = (other: PlayerBriefInfo): Possessions => ({
  lineOf: (type) => other.reslineInfo.find(({ reslineType }) => reslineType === type),
  equips: other.equips,
  refined: other.refineSysInfos.flatMap(({ equipRefinelList }) => equipRefinelList),
  gems: other.gemInfos.flatMap(({ gemModelList }) => gemModelList.map(({ gemModelId }) => gemModelId)),
  wardrobeOf: (type) => WardrobeOf(other, type),
  skills: other.playerSkillInfos,
  disguises: other.disguiseInfoList,
});
