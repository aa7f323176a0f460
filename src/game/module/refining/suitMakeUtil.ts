import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { IsShortRank, IsSuitReady, StarMaterials, StarRow, type Stars } from '#game/utils/suitRules';

/** The rules of the suits, as the player's own bag and gear have it. */
export const SuitMakeUtil = {
  /** By place, the stars of what is worn. */
  StarsOf(itemType: number): Stars {
    return new Map(
      Mgr.equip.GetEquipsByType(itemType).flatMap(({ itemModelId }) => {
        const place = Q_item.Get(itemModelId)?.q_kind;
        return place === undefined ? [] : [[place, Mgr.equipRefine.GetSuitByLocation(itemType, place)]];
      }),
    );
  },

  CheckCycleSuits: (star: number, itemType: number): boolean =>
    star === 0 || IsSuitReady(SuitMakeUtil.StarsOf(itemType), star),

  IsMaxSuitStars: (star: number, place: number, itemType: number): boolean => !StarRow(star + 1, place, itemType),

  IsShortMaterial: (star: number, place: number, itemType: number): boolean =>
    StarMaterials(StarRow(star + 1, place, itemType)).some(([item, num]) => Mgr.backpack.GetOwned(item) < num),

  /** Why a worn piece can't be raised; nothing if it can. */
  RefusalOf(model: number): string {
    const { q_type = 0, q_kind = 0 } = Q_item.Get(model) ?? {};
    const star = Mgr.equipRefine.GetSuitByLocation(q_type, q_kind);
    if (IsShortRank(model)) return '装备等阶不足，无法打造';
    if (SuitMakeUtil.IsMaxSuitStars(star, q_kind, q_type)) return '装备套装等级已是最高级！';
    if (!SuitMakeUtil.CheckCycleSuits(star, q_type)) return '必须集齐一套才可继续下一阶打造！';
    return SuitMakeUtil.IsShortMaterial(star, q_kind, q_type) ? '材料不足！' : '';
  },
};
