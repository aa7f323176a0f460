import type { Long } from '#engine/net/long';
import type { Item } from '#game/data/item';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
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
    this.items.clear();
  }
}

/** The warehouse (仓库) and the depot (寻宝仓库): their items, and the requests to move them. */
export class StoreModMgr {
  private readonly _stores: Readonly<Record<number, Store>> = {
    [EnumStore.NORMAL]: new Store(),
    [EnumStore.LUCKY]: new Store(),
  };
  /** Number of items in the depot. */
  readonly mark = new Mark(() => this.Get(EnumStore.LUCKY).items.size);

  Get(type: number): Store {
    return this._stores[type];
  }

  Reset(): void {
    for (const store of Object.values(this._stores)) store.Clear();
  }

  /** After a reconnect the items are requested again, since changes may have been missed. */
  OnGameEntered(): void {
    for (const type of Object.values(EnumStore)) this.SendReqStoreGetItemsMessage(type);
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
    this._UpdateStore(type, ({ items }) => items.delete(itemId.toString()));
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

  /** `toCellId` 0 lets the server choose a cell. */
  SendReqBagToStoreMessage(itemId: Long, toCellId = 0, type: number = EnumStore.NORMAL): void {
    Mgr.msgMgr.Send(new ReqBagToStoreMessage({ itemId, toCellId, type }));
  }

  SendReqStoreToBagMessage(itemId: Long, toCellId = 0, type: number = EnumStore.NORMAL): void {
    Mgr.msgMgr.Send(new ReqStoreToBagMessage({ itemId, toCellId, type }));
  }

  SendReqStoreSplitItemMessage(itemId: Long, num: number, type: number): void {
    Mgr.msgMgr.Send(new ReqStoreSplitItemMessage({ itemId, num, type }));
  }

  SendReqGetOutStoreAllItemsMessage(type: number): void {
    Mgr.msgMgr.Send(new ReqGetOutStoreAllItemsMessage({ type }));
  }
}
