import { EnumItemType } from '#game/data/enumItemType';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import type { DisguiseInfo } from '#game/module/disguise/disguiseMessages';
import type { EquipRefineInfo } from '#game/module/equiprefine/equipRefineMessages';
import { CountStars, type SuitStars } from '#game/module/equiprefine/suitStars';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import type { ReslineDataInfo } from '#game/module/resline/reslineMessages';
import type { SkillInfo } from '#game/module/skill/skillMessages';

/** What somebody's strength comes from, the player's own or another's. */
export interface Possessions {
  lineOf(type: number): ReslineDataInfo | undefined;
  equips: readonly ItemInfo[];
  refined: readonly EquipRefineInfo[];
  /** Their models. */
  gems: readonly number[];
  suits: SuitStars;
  skills: readonly SkillInfo[];
  disguises: readonly DisguiseInfo[];
}

export const OwnPossessions = (): Possessions => ({
  lineOf: (type) => Mgr.resline.GetMgrByType(type).info,
  equips: Mgr.player.mainPlayer.equips,
  refined: Mgr.equipRefine.GetAllRefineStones(),
  gems: Mgr.gem.GetInlayStonesWithinItemType(EnumItemType.Equip).map(({ mid }) => mid),
  suits: Mgr.equipRefine.GetAllSuitInfo(),
  skills: Mgr.skill.skillInfos.Values().map(({ _skillInfo }) => _skillInfo),
  disguises: Mgr.disguise.disguiseList ?? [],
});

export const PossessionsOf = (other: PlayerBriefInfo): Possessions => ({
  lineOf: (type) => other.reslineInfo.find(({ reslineType }) => reslineType === type),
  equips: other.equips,
  refined: other.refineSysInfos.flatMap(({ equipRefinelList }) => equipRefinelList),
  gems: other.gemInfos.flatMap(({ gemModelList }) => gemModelList.map(({ gemModelId }) => gemModelId)),
  suits: CountStars(other.equipSuitInfos),
  skills: other.playerSkillInfos,
  disguises: other.disguiseInfoList,
});
