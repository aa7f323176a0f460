import type { Long } from '#engine/net/long';

/** An item stack in the bag. */
export interface BagItem {
  itemId: Long;
  itemModelId: number;
}

export class BackpackModMgr {
  private _items = new Map<string, BagItem>();

  GetItemById(itemId: Long): BagItem | undefined {
    return this._items.get(itemId.toString());
  }
}
