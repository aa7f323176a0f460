import { EnumItemType } from '#game/data/enumItemType';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { SortCoolDown } from './sortCoolDown';

const secondSkillBookType = 22;

/** The chosen tab of the bag's window, and the cool-down of its button "sort". */
export class BackpackInfoVO {
  /** The item type of the tab (`EnumItemType`); 0 for all items. */
  sortIndex: number = EnumItemType.All;
  readonly sortCoolDown = new SortCoolDown();

  IsFront(type: number): boolean {
    switch (this.sortIndex) {
      case EnumItemType.All:
        return true;
      case EnumItemType.Equip:
        return ItemUtil.IsEquip(type);
      case EnumItemType.SkillBook:
        return type === EnumItemType.SkillBook || type === secondSkillBookType;
      default:
        return type === this.sortIndex;
    }
  }

  GetItemFenLei(): Item[] {
    return Mgr.backpack.GetItems().filter((item) => this.IsFront(item.GetModel()?.q_type ?? -1));
  }
}
