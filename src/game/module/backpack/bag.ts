import type { Long } from '#engine/net/long';
import { AttributeData } from '#game/data/attributeData';
import { EnumMoney } from '#game/data/attributeIds';
import type { Item } from '#game/data/item';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { BackpackGridNumInfo } from './backpackGridNumInfo';
import type { ItemInfo } from './backpackMessages';

/** Any binding. */
const any = -1;

/** What the hero carries, as the server tells it: every stack fills one cell. */
export class Bag {
  readonly gridNumInfo = new BackpackGridNumInfo();
  private _items = new Map<string, Item>();
  private readonly _counts = new Map<number, number>();

  /** All of it anew. */
  RecItemInfos(list: readonly ItemInfo[], opennum: number): void {
    this._items = new Map(list.map((info) => [info.itemId.toString(), ItemUtil.ItemInfoToItem(info)]));
    this.gridNumInfo.SetOpening(opennum + 1);
    this._Changed();
  }

  /** Gives the item that was there before, if there was one. */
  protected _Put(info: ItemInfo): Item | null {
    const old = this.GetItemById(info.itemId);
    this._items.set(info.itemId.toString(), ItemUtil.ItemInfoToItem(info));
    this._Changed();
    return old;
  }

  protected _Take(itemId: Long): Item | null {
    const old = this.GetItemById(itemId);
    if (this._items.delete(itemId.toString())) this._Changed();
    return old;
  }

  private _Changed(): void {
    this._counts.clear();
    GameEventMgr.DispatchEvent(EnumEventType.GAME_GOODS_CHANGED);
  }

  GetItems(): Item[] {
    return [...this._items.values()];
  }

  GetItemById(itemId: Long): Item | null {
    return this._items.get(itemId.toString()) ?? null;
  }

  /** `outTimeCheck` leaves out what has expired, `timeLimit` what still will. */
  GetItemsByMid(modelId: number | string, outTimeCheck = false, isBind = any, timeLimit = false): Item[] {
    const model = Number(modelId);
    return this._Find((item) => item.itemModelId === model, outTimeCheck, isBind, timeLimit);
  }

  GetItemsByType(type: number | string, outTimeCheck = false, isBind = any, timeLimit = false): Item[] {
    const wanted = Number(type);
    return this._Find((item) => item.GetModel()?.q_type === wanted, outTimeCheck, isBind, timeLimit);
  }

  private _Find(Is: (item: Item) => boolean, outTimeCheck: boolean, isBind: number, timeLimit: boolean): Item[] {
    const found: Item[] = [];
    for (const item of this._items.values()) {
      if (!Is(item) || (isBind > 0 && item.itemBind !== isBind)) continue;
      if (outTimeCheck && item.IsOverdue()) continue;
      if (timeLimit && item.GetOverdueTime() > 0 && !item.IsOverdue()) continue;
      found.push(item);
    }
    return found;
  }

  GetItemNumber(mid: number | string, outTimeCheck = false, isBind = any, timeLimit = false): number {
    return this.GetItemsByMid(mid, outTimeCheck, isBind, timeLimit).reduce((sum, { itemNum }) => sum + itemNum, 0);
  }

  /** What there is to pay with: good items of a model, or money, whose numbers are below 0. */
  GetOwned(model: number): number {
    if (model > 0) return this._CountOf(model);
    const { attributeData } = Mgr.player.mainPlayer;
    return model === EnumMoney.GOLD ? attributeData.gold : attributeData.GetAttribute(model, AttributeData.Money);
  }

  /** Prices ask in every frame. What perishes is counted anew each time. */
  private _CountOf(model: number): number {
    const known = this._counts.get(model);
    if (known !== undefined) return known;
    const items = this.GetItemsByMid(model, true);
    const count = items.reduce((sum, { itemNum }) => sum + itemNum, 0);
    if (items.every((item) => item.GetOverdueTime() <= 0)) this._counts.set(model, count);
    return count;
  }

  ItemIsEnough(mid: number | string, num: number): boolean {
    return this.GetItemNumber(mid) >= num;
  }

  // Cells

  GetItemGridNum(): number {
    return this._items.size;
  }

  GetEmptyGrid(): number {
    return this.gridNumInfo.GetOpendNum() - this._items.size;
  }

  /** The lowest free cell; -1 when there is none. */
  GetBPEmptyGrid(): number {
    if (this.GetEmptyGrid() === 0) return -1;
    const taken = new Set(this.GetItems().map(({ gridId }) => gridId));
    let cell = 1;
    while (taken.has(cell)) cell++;
    return cell;
  }
}
