import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { IsShortRank, IsSuitReady, StarMaterials, StarRow, type StarsBySlot } from '#game/utils/suitRules';

/** Checks of suits with the player's bag and gear. */
export const SuitMakeUtil = {
  /** Returns the suit star of each worn piece, by slot. */
  StarsOf(itemType: number): StarsBySlot {
    return new Map(
      Mgr.equip.GetEquipsByType(itemType).flatMap(({ itemModelId }) => {
        const slot = Q_item.Get(itemModelId)?.q_kind;
        return slot === undefined ? [] : [[slot, Mgr.equipRefine.GetSuitByLocation(itemType, slot)]];
      }),
    );
  },

  CheckCycleSuits: (star: number, itemType: number): boolean =>
    star === 0 || IsSuitReady(SuitMakeUtil.StarsOf(itemType), star),

  IsMaxSuitStars: (star: number, slot: number, itemType: number): boolean => !StarRow(star + 1, slot, itemType),

  IsShortMaterial: (star: number, slot: number, itemType: number): boolean =>
    StarMaterials(StarRow(star + 1, slot, itemType)).some(([item, num]) => Mgr.backpack.GetOwnedAmount(item) < num),

  /** Returns why the suit star of a worn piece can't be raised; an empty text if it can. */
  StarRefusalOf(model: number): string {
    const { q_type = 0, q_kind = 0 } = Q_item.Get(model) ?? {};
    const star = Mgr.equipRefine.GetSuitByLocation(q_type, q_kind);
    if (IsShortRank(model)) return '装备等阶不足，无法打造';
    if (SuitMakeUtil.IsMaxSuitStars(star, q_kind, q_type)) return '装备套装等级已是最高级！';
    if (!SuitMakeUtil.CheckCycleSuits(star, q_type)) return '必须集齐一套才可继续下一阶打造！';
    return SuitMakeUtil.IsShortMaterial(star, q_kind, q_type) ? '材料不足！' : '';
  },
};
