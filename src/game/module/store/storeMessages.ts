import { Id, list, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

/** `type` is an `EnumStore`: 1 for the warehouse, 2 for the depot of treasure hunts. */
const { received, request } = protocol({ module: 105, manager: 'store' });

/**
 * Sent unasked after each login of a player with prizes in the depot. Otherwise the button of the treasure hunt has no
 * red dot until its window was opened.
 */
export class ResStoreItemInfosMessage extends received(105100, {
  cellnum: VarInt,
  items: list(ItemInfo),
  type: VarInt,
}) {}

/**
 * Sent unasked after each change of the warehouse or the depot. Otherwise the warehouse shows the old items until the
 * next login, the depot until it is opened again.
 */
export class ResStoreItemAddMessage extends received(105101, { item: ItemInfo, type: VarInt }) {}

/**
 * Sent unasked after each change of the warehouse or the depot. Otherwise the warehouse shows the old items until the
 * next login, the depot until it is opened again.
 */
export class ResStoreItemChangeMessage extends received(105102, { item: ItemInfo, type: VarInt }) {}

/**
 * Sent unasked after each change of the warehouse or the depot. Otherwise the warehouse shows the old items until the
 * next login, the depot until it is opened again.
 */
export class ResStoreItemRemoveMessage extends received(105103, { itemId: Id, type: VarInt }) {}

export class ReqStoreGetItemsMessage extends request(105200, { type: VarInt }) {}

/** Moves an item within the store. */
export class ReqStoreMoveItemMessage extends request(105201, {
  itemId: Id,
  toGridId: VarInt,
  num: VarInt,
  type: VarInt,
}) {}

export class ReqStoreClearUpMessage extends request(105202, { type: VarInt }) {}

/** `toCellId` is the first free cell of the store, from 1. 0, as for an empty store, lets the server choose. */
export class ReqBagToStoreMessage extends request(105203, { itemId: Id, toCellId: VarInt, type: VarInt }) {}

/** `toCellId` is the first free cell of the bag, from 1. 0 lets the server choose. */
export class ReqStoreToBagMessage extends request(105204, { itemId: Id, toCellId: VarInt, type: VarInt }) {}

export class ReqStoreSplitItemMessage extends request(105205, { itemId: Id, num: VarInt, type: VarInt }) {}

export class ReqGetOutStoreAllItemsMessage extends request(105206, { type: VarInt }) {}
