import { EnumItemType } from '#game/data/enumItemType';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { Tidying } from './tidying';

const secondBook = 22;

/** What the bag's window shows, and when it may be tidied. */
export class BackpackInfoVO {
  /** A kind of item; 0 for all. */
  sortIndex: number = EnumItemType.All;
  readonly tidying = new Tidying();

  IsFront(type: number): boolean {
    switch (this.sortIndex) {
      case EnumItemType.All:
        return true;
      case EnumItemType.Equip:
        return ItemUtil.IsEquip(type);
      case EnumItemType.SkillBook:
        return type === EnumItemType.SkillBook || type === secondBook;
      default:
        return type === this.sortIndex;
    }
  }

  GetItemFenLei(): Item[] {
    const items = Mgr.backpack.GetItems();
    return this.sortIndex ? items.filter((item) => this.IsFront(item.GetModel()?.q_type ?? -1)) : items;
  }
}
