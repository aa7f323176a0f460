import type { Long } from '#engine/net/long';
import type { Item } from '#game/data/item';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { LowestFreeCell } from '#game/module/backpack/bag';
import { ItemUtil } from '#game/utils/itemUtil';
import { Mark } from '#game/utils/mark';
import {
  ReqBagToStoreMessage,
  ReqGetOutStoreAllItemsMessage,
  ReqStoreClearUpMessage,
  ReqStoreGetItemsMessage,
  ReqStoreMoveItemMessage,
  ReqStoreSplitItemMessage,
  ReqStoreToBagMessage,
  type ResStoreItemAddMessage,
  type ResStoreItemChangeMessage,
  type ResStoreItemInfosMessage,
  type ResStoreItemRemoveMessage,
} from './storeMessages';

/** The warehouse, and the depot for what treasure hunts bring. */
export const EnumStore = { NORMAL: 1, LUCKY: 2 } as const;

class Store {
  /** True once the server has sent the items. */
  isLoaded = false;
  cells = 0;
  readonly items = new Map<string, Item>();

  Clear(): void {
    this.isLoaded = false;
    this.cells = 0;
    this.items.clear();
  }
}

/** Returns the cell for an item that joins these. 0 lets the server choose: the items may not have been sent yet. */
const TargetCellAmong = (items: readonly Item[]): number => (items.length ? LowestFreeCell(items) : 0);

/** The warehouse (仓库) and the depot (寻宝仓库): their items, and the requests to move them. */
export class StoreModMgr {
  private readonly _stores: Readonly<Record<number, Store>> = {
    [EnumStore.NORMAL]: new Store(),
    [EnumStore.LUCKY]: new Store(),
  };
  /** The player has requested all items of the depot. The server may report them by a single removal. */
  isAll = false;
  /** Number of items in the depot. */
  readonly mark = new Mark(() => this.Get(EnumStore.LUCKY).items.size);

  Get(type: number): Store {
    return this._stores[type];
  }

  Reset(): void {
    for (const store of Object.values(this._stores)) store.Clear();
  }

  /** The windows request the items again, since changes may be missed. */
  OnLineLost(): void {
    for (const store of Object.values(this._stores)) store.isLoaded = false;
    this.isAll = false;
  }

  RecvResStoreItemInfosMessage({ cellnum, items, type }: ResStoreItemInfosMessage): void {
    this._UpdateStore(type, (store) => {
      store.Clear();
      store.isLoaded = true;
      store.cells = cellnum;
      for (const info of items) store.items.set(info.itemId.toString(), ItemUtil.ItemInfoToItem(info));
    });
  }

  RecvResStoreItemAddMessage({ item, type }: ResStoreItemAddMessage | ResStoreItemChangeMessage): void {
    this._UpdateStore(type, ({ items }) => items.set(item.itemId.toString(), ItemUtil.ItemInfoToItem(item)));
  }

  RecvResStoreItemChangeMessage(message: ResStoreItemChangeMessage): void {
    this.RecvResStoreItemAddMessage(message);
  }

  RecvResStoreItemRemoveMessage({ itemId, type }: ResStoreItemRemoveMessage): void {
    const isWholeDepot = type === EnumStore.LUCKY && this.isAll;
    if (isWholeDepot) this.isAll = false;
    this._UpdateStore(type, ({ items }) => (isWholeDepot ? items.clear() : items.delete(itemId.toString())));
  }

  private _UpdateStore(type: number, change: (store: Store) => void): void {
    const store = this.Get(type);
    if (!store) return;
    change(store);
    this.mark.Changed();
    GameEventMgr.DispatchEvent(EnumEventType.GAME_GOODS_CHANGED);
  }

  SendReqStoreGetItemsMessage(type: number): void {
    Mgr.msgMgr.Send(new ReqStoreGetItemsMessage({ type }));
  }

  SendReqStoreMoveItemMessage(itemId: Long, toGridId: number, num: number, type: number): void {
    Mgr.msgMgr.Send(new ReqStoreMoveItemMessage({ itemId, toGridId, num, type }));
  }

  SendReqStoreClearUpMessage(type: number): void {
    Mgr.msgMgr.Send(new ReqStoreClearUpMessage({ type }));
  }

  SendReqBagToStoreMessage(
    itemId: Long,
    toCellId = TargetCellAmong([...this.Get(EnumStore.NORMAL).items.values()]),
    type: number = EnumStore.NORMAL,
  ): void {
    Mgr.msgMgr.Send(new ReqBagToStoreMessage({ itemId, toCellId, type }));
  }

  SendReqStoreToBagMessage(
    itemId: Long,
    toCellId = TargetCellAmong(Mgr.backpack.GetItems()),
    type: number = EnumStore.NORMAL,
  ): void {
    this.isAll = false;
    Mgr.backpack.OnItemRequested(this.Get(type).items.get(itemId.toString()), type === EnumStore.NORMAL);
    Mgr.msgMgr.Send(new ReqStoreToBagMessage({ itemId, toCellId, type }));
  }

  SendReqStoreSplitItemMessage(itemId: Long, num: number, type: number): void {
    Mgr.msgMgr.Send(new ReqStoreSplitItemMessage({ itemId, num, type }));
  }

  SendReqGetOutStoreAllItemsMessage(type: number): void {
    this.isAll = true;
    for (const item of this.Get(type).items.values()) Mgr.backpack.OnItemRequested(item);
    Mgr.msgMgr.Send(new ReqGetOutStoreAllItemsMessage({ type }));
  }
}
