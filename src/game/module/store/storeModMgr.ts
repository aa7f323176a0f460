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

/** The warehouse, and where the finds of treasure hunts wait. */
export const EnumStore = { NORMAL: 1, LUCKY: 2 } as const;

class Store {
  /** Nothing is known of it before the server has told. */
  isKnown = false;
  cells = 0;
  readonly items = new Map<string, Item>();

  Clear(): void {
    this.isKnown = false;
    this.items.clear();
  }
}

/** What somebody has put away, as the server tells it. */
export class StoreModMgr {
  private readonly _stores: Readonly<Record<number, Store>> = {
    [EnumStore.NORMAL]: new Store(),
    [EnumStore.LUCKY]: new Store(),
  };
  /** Finds that wait to be taken. */
  readonly mark = new Mark(() => this.Get(EnumStore.LUCKY).items.size);

  Get(type: number): Store {
    return this._stores[type];
  }

  Reset(): void {
    for (const store of Object.values(this._stores)) store.Clear();
  }

  /** What was told while the line was cut isn't told again. */
  Entered(): void {
    for (const type of Object.values(EnumStore)) this.SendReqStoreGetItemsMessage(type);
  }

  RecvResStoreItemInfosMessage({ cellnum, items, type }: ResStoreItemInfosMessage): void {
    this._Change(type, (store) => {
      store.Clear();
      store.isKnown = true;
      store.cells = cellnum;
      for (const info of items) store.items.set(info.itemId.toString(), ItemUtil.ItemInfoToItem(info));
    });
  }

  RecvResStoreItemAddMessage({ item, type }: ResStoreItemAddMessage | ResStoreItemChangeMessage): void {
    this._Change(type, ({ items }) => items.set(item.itemId.toString(), ItemUtil.ItemInfoToItem(item)));
  }

  RecvResStoreItemChangeMessage(message: ResStoreItemChangeMessage): void {
    this.RecvResStoreItemAddMessage(message);
  }

  RecvResStoreItemRemoveMessage({ itemId, type }: ResStoreItemRemoveMessage): void {
    this._Change(type, ({ items }) => items.delete(itemId.toString()));
  }

  private _Change(type: number, Act: (store: Store) => void): void {
    const store = this.Get(type);
    if (!store) return;
    Act(store);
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

  /** Without a cell the server looks for one. */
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
