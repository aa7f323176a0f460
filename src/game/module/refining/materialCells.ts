import type { MUIGrid } from '#engine/ui/base/grid';
import type { MUILabel } from '#engine/ui/base/label';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import type { ItemAmount } from './divineRules';

interface MaterialsView {
  gridNeed1: MUIGrid;
  gridNeed2: MUIGrid;
  labGet1: MUILabel;
  labGet2: MUILabel;
  labNeed1: MUILabel;
  labNeed2: MUILabel;
}

const IsOwned = ({ model, num }: ItemAmount): boolean => Mgr.backpack.GetOwnedAmount(model) >= num;

/**
 * Shows up to two materials with the owned and the required number. Of three, missing ones come first. A tap on a
 * material opens its card, which leads to the sources of a missing one.
 */
export function ShowMaterials(view: MaterialsView, materials: readonly ItemAmount[]): void {
  const rows = [
    [view.gridNeed1, view.labGet1, view.labNeed1],
    [view.gridNeed2, view.labGet2, view.labNeed2],
  ] as const;
  const shownMaterials = [...materials];
  if (materials.length > rows.length) shownMaterials.sort((a, b) => Number(IsOwned(a)) - Number(IsOwned(b)));
  for (const [i, [cell, name, count]] of rows.entries()) {
    const material = shownMaterials[i];
    cell.visible = name.visible = count.visible = !!material;
    if (!material) continue;
    cell.gridType = GridTypeEnum.BACKPACK;
    GridUtil.ShowItem(cell, ItemUtil.ItemIdToItem(material.model), { showsLock: false, showsCount: false });
    name.SetText(ItemUtil.GetItemName(material.model));
    count.SetCost(material);
  }
}
