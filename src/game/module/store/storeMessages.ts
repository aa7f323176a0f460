import { Id, list, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

/** Every type is an `EnumStore`: 1 the warehouse, 2 where the finds of treasure hunts wait. */
const { received, request } = protocol({ module: 105, manager: 'store' });

export class ResStoreItemInfosMessage extends received(105100, {
  cellnum: VarInt,
  items: list(ItemInfo),
  type: VarInt,
}) {}

export class ResStoreItemAddMessage extends received(105101, { item: ItemInfo, type: VarInt }) {}

export class ResStoreItemChangeMessage extends received(105102, { item: ItemInfo, type: VarInt }) {}

export class ResStoreItemRemoveMessage extends received(105103, { itemId: Id, type: VarInt }) {}

export class ReqStoreGetItemsMessage extends request(105200, { type: VarInt }) {}

/** Within the store. */
export class ReqStoreMoveItemMessage extends request(105201, {
  itemId: Id,
  toGridId: VarInt,
  num: VarInt,
  type: VarInt,
}) {}

export class ReqStoreClearUpMessage extends request(105202, { type: VarInt }) {}

/** Into this cell of the store. */
export class ReqBagToStoreMessage extends request(105203, { itemId: Id, toCellId: VarInt, type: VarInt }) {}

/** Into this cell of the bag; 0 leaves the choice to the server. */
export class ReqStoreToBagMessage extends request(105204, { itemId: Id, toCellId: VarInt, type: VarInt }) {}

export class ReqStoreSplitItemMessage extends request(105205, { itemId: Id, num: VarInt, type: VarInt }) {}

export class ReqGetOutStoreAllItemsMessage extends request(105206, { type: VarInt }) {}
