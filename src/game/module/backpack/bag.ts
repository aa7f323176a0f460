import type { Long } from '#engine/net/long';
import { TimerUtil } from '#engine/utils/timerUtil';
import { AttributeData } from '#game/data/attributeData';
import { EnumMoney } from '#game/data/attributeIds';
import type { Item } from '#game/data/item';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { BackpackGridNumInfo } from './backpackGridNumInfo';
import type { ItemInfo } from './backpackMessages';

/** Bound and unbound items. */
const anyBinding = -1;
/** A requested item that has no id yet arrives within this time, if at all. */
const maxDeliveryMs = 5000;

interface RequestedItem {
  /** True if the player had it before, such as a piece that is taken off. */
  wasOwned: boolean;
  /** True for a worn piece in whose place the player puts another. */
  isReplaced: boolean;
  requestedAt: number;
}

/** Returns the lowest cell, from 1, that none of these items is in. */
export function LowestFreeCell(items: readonly Item[]): number {
  const takenCells = new Set(items.map(({ gridId }) => gridId));
  let cell = 1;
  while (takenCells.has(cell)) cell++;
  return cell;
}

/** The items in the bag, as the server has sent them. Every stack takes one cell. */
export class Bag {
  readonly gridNumInfo = new BackpackGridNumInfo();
  private _items = new Map<string, Item>();
  private readonly _counts = new Map<number, number>();
  /** By the item's model, and by the id of an item that has one already. */
  protected readonly _requestedItems = new Map<number | string, RequestedItem>();

  /** Replaces all items. */
  RecItemInfos(list: readonly ItemInfo[], opennum: number): void {
    this._items = new Map(list.map((info) => [info.itemId.toString(), ItemUtil.ItemInfoToItem(info)]));
    this.gridNumInfo.SetOpening(opennum + 1);
    this._OnChanged();
  }

  /** Returns the item's state before the change, or null. */
  protected _PutItem(info: ItemInfo): Item | null {
    const oldItem = this.GetItemById(info.itemId);
    this._items.set(info.itemId.toString(), ItemUtil.ItemInfoToItem(info));
    this._OnChanged();
    return oldItem;
  }

  protected _RemoveItem(itemId: Long): Item | null {
    const oldItem = this.GetItemById(itemId);
    if (this._items.delete(itemId.toString())) this._OnChanged();
    return oldItem;
  }

  private _OnChanged(): void {
    this._counts.clear();
    GameEventMgr.DispatchEvent(EnumEventType.GAME_GOODS_CHANGED);
  }

  /** Called when the player requests an item, so that its arrival isn't taken for a find. New items have no id yet. */
  OnItemRequested(
    item: { itemModelId: number; itemId?: Long | null } | null | undefined,
    wasOwned = false,
    isReplaced = false,
  ): void {
    if (!item) return;
    const request = { wasOwned, isReplaced, requestedAt: TimerUtil.GetTimer() };
    this._requestedItems.set(item.itemModelId, request);
    if (item.itemId) this._requestedItems.set(item.itemId.toString(), request);
  }

  /** Called when the player puts a piece on. The piece that is worn in its slot comes back. */
  OnWearRequested(itemId: Long): void {
    const model = this.GetItemById(itemId)?.GetModel();
    if (model) this.OnItemRequested(Mgr.equip.GetEquipByType(model.q_type, model.q_kind), true, true);
  }

  /** Returns the player's request for an item that arrives now, or undefined for a find. */
  protected _RequestFor({ itemId, itemModelId }: ItemInfo): RequestedItem | undefined {
    const request = this._requestedItems.get(itemModelId);
    const isExpected = !!request && TimerUtil.GetTimer() - request.requestedAt < maxDeliveryMs;
    return this._requestedItems.get(itemId.toString()) ?? (isExpected ? request : undefined);
  }

  GetItems(): Item[] {
    return [...this._items.values()];
  }

  GetItemById(itemId: Long): Item | null {
    return this._items.get(itemId.toString()) ?? null;
  }

  /** `outTimeCheck` leaves out expired items, `timeLimit` those that will expire. */
  GetItemsByMid(modelId: number | string, outTimeCheck = false, isBind = anyBinding, timeLimit = false): Item[] {
    const model = Number(modelId);
    return this._FindItems((item) => item.itemModelId === model, outTimeCheck, isBind, timeLimit);
  }

  GetItemsByType(type: number | string, outTimeCheck = false, isBind = anyBinding, timeLimit = false): Item[] {
    const wantedType = Number(type);
    return this._FindItems((item) => item.GetModel()?.q_type === wantedType, outTimeCheck, isBind, timeLimit);
  }

  private _FindItems(
    Matches: (item: Item) => boolean,
    outTimeCheck: boolean,
    isBind: number,
    timeLimit: boolean,
  ): Item[] {
    const foundItems: Item[] = [];
    for (const item of this._items.values()) {
      if (!Matches(item) || (isBind > 0 && item.itemBind !== isBind)) continue;
      if (outTimeCheck && item.IsOverdue()) continue;
      if (timeLimit && item.GetOverdueTime() > 0 && !item.IsOverdue()) continue;
      foundItems.push(item);
    }
    return foundItems;
  }

  GetItemNumber(mid: number | string, outTimeCheck = false, isBind = anyBinding, timeLimit = false): number {
    return this.GetItemsByMid(mid, outTimeCheck, isBind, timeLimit).reduce((sum, { itemNum }) => sum + itemNum, 0);
  }

  /** Returns how much the player can pay with: unexpired items of a model, or a currency, whose ids are negative. */
  GetOwnedAmount(model: number): number {
    if (model > 0) return this._CountOf(model);
    const { attributeData } = Mgr.player.mainPlayer;
    return model === EnumMoney.GOLD ? attributeData.gold : attributeData.GetAttribute(model, AttributeData.Money);
  }

  /** Prices on screen call this in every frame, so counts are cached, except those of items that can expire. */
  private _CountOf(model: number): number {
    const cachedCount = this._counts.get(model);
    if (cachedCount !== undefined) return cachedCount;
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

  /** Returns the lowest free cell, from 1, or -1. */
  GetBPEmptyGrid(): number {
    return this.GetEmptyGrid() === 0 ? -1 : LowestFreeCell(this.GetItems());
  }
}
