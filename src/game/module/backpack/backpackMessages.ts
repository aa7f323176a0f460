import { Byte, Id, list, Str, UShort, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 108, manager: 'backpack', lists: UShort });

export class AttributeInfo extends record({ type: VarInt, value: VarInt }) {}

/** One stack or piece of gear that a player owns, in the bag or elsewhere. */
export class ItemInfo extends record({
  itemId: Id,
  itemModelId: VarInt,
  num: VarInt,
  isbind: Byte,
  gridId: VarInt, // the cell, from 1
  lostTime: VarInt,
  strenthenLv: VarInt,
  extraNum: VarInt,
  parameters: Str,
  magicAttributeInfos: list(AttributeInfo),
  enchantAttributeInfos: list(AttributeInfo),
  reincarnateLv: VarInt,
}) {}

export class SimpleItemInfo extends record({ itemModelId: VarInt, num: VarInt, reincarnateLv: VarInt }) {}

/** A prize of a lucky draw. The other type is 1 for a rare one, which is announced to everybody. */
export class BriefItemInfo extends record({ itemModelId: VarInt, num: VarInt, bind: Byte, othertype: VarInt }) {}

/** An item that the server shows or gives. `ltime` is how many seconds it lasts, or when it expires; 0 for no limit. */
export class TempItemInfo extends record({
  itemId: Id,
  mod: VarInt,
  num: VarInt,
  isbind: Byte,
  ltime: VarInt,
  ldate: Str,
  parameters: Str,
}) {}

/** Gold taken out of the wallet (1), or put in by a sale (0). */
export class Walletlog extends record({ type: VarInt, time: VarInt, num: VarInt }) {}

export class ResItemInfosMessage extends received(108101, { cellnum: VarInt, items: list(ItemInfo) }) {}

/**
 * A new item in the bag. Clients don't read `type`. Sent unasked after each change of the bag. Otherwise the bag shows
 * the old items until the next login.
 */
export class ResItemAddMessage extends received(108102, { type: Byte, item: ItemInfo }) {}

/** Sent unasked after each change of the bag. Otherwise the bag shows the old items until the next login. */
export class ResItemChangeMessage extends received(108103, { type: Byte, item: ItemInfo }) {}

/** Sent unasked after each change of the bag. Otherwise the bag shows the old items until the next login. */
export class ResItemRemoveMessage extends received(108104, { itemId: Id }) {}

/**
 * Sent unasked after each use of an item. Otherwise the item has no cooldown, and used attribute pills aren't counted
 * until the next login.
 */
export class ResUseItemSuccessMessage extends received(108105, { itemModelId: VarInt, num: VarInt }) {}

export class ResBackpackFullMessage extends ignored(108106, {}) {}

/** Drops that the player has picked up. */
export class ResTakeUpSuccessMessage extends received(108107, { itemIds: list(Id) }) {}

/** The type says where the cell is: in the bag (1), the warehouse (2) or the depot (3). */
export class ResCellTimeMessage extends ignored(108108, { cellId: VarInt, type: Byte, timeRemaining: VarInt }) {}

export class ResOpenCellResultMessage extends ignored(108109, { cellId: VarInt, type: Byte, isSuccess: VarInt }) {}

/** What a gift pack contains, and what it costs in gold to open it. */
export class ResGiftinfoToClientMessage extends ignored(108110, {
  gold: VarInt,
  itemId: Id,
  itemModelId: VarInt,
  items: list(TempItemInfo),
}) {}

/** Items for which the client shows a flight into the bag. */
export class ResFlyItemInfoToClientMessage extends received(108111, { type: VarInt, itemModelIds: list(VarInt) }) {}

/** The wallet's log, unsorted. */
export class ResGetwalletlogMessage extends ignored(108112, { walletlogs: list(Walletlog) }) {}

export class ResGetwalletnumMessage extends ignored(108113, { num: VarInt }) {}

/** What the player got out of `itemNum` gift packs of this model. */
export class ResUseGiftGetItemsMessage extends received(108114, {
  items: list(SimpleItemInfo),
  itemModel: VarInt,
  itemNum: VarInt,
}) {}

/** Items to show in a window; with type 1 it has a button to claim them. */
export class ResItemDisplayPanelInfoToClientMessage extends received(108115, {
  type: VarInt,
  title: Str,
  content: Str,
  items: list(SimpleItemInfo),
}) {}

export class ReqGetItemsMessage extends request(108201, {}) {}

export class ReqMoveItemMessage extends request(108202, { itemId: Id, toGridId: VarInt }) {}

/**
 * Uses an item. A piece of gear is put on, as by `WearEquipMessage`. Sent without a tap when an item arrives that has
 * `q_auto_use` 1 or `q_type` 30.
 */
export class ReqUseItemMessage extends request(108203, { itemId: Id, num: VarInt }) {}

export class ReqDelItemMessage extends request(108204, { itemId: Id }) {}

/** Sorts the bag. */
export class ReqClearUpGoodsMessage extends request(108205, {}) {}

export class ReqCellTimeQueryMessage extends request(108208, { cellId: VarInt }) {}

export class ReqDiscardMessage extends request(108209, { cellId: VarInt }) {}

export class ReqDestroyMessage extends request(108210, { cellId: VarInt }) {}

/** Sent without a tap once a second for the drops in reach, as the settings say. */
export class ReqTakeUpMessage extends request(108211, { goodsId: list(Id) }) {}

/** Opens a locked cell for gold. */
export class ReqOpenCellMessage extends request(108212, { cellId: VarInt, type: Byte }) {}

/** Opens the cell whose waiting time is over. */
export class ReqOpenTimeCellMessage extends request(108213, { type: Byte }) {}

export class ReqSplitItemMessage extends request(108214, { itemId: Id, num: VarInt }) {}

export class ReqGiftinfoToGameMessage extends request(108215, { itemId: Id, itemModelId: VarInt }) {}

export class ReqGetItemAloneMessage extends request(108216, { itemId: Id }) {}

/** 0 takes the gold out, 1 requests the log, 2 the amount. */
export class ReqGetwalletMessage extends request(108217, { type: VarInt }) {}
