import { Byte, Id, list, Str, UShort, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, unheeded, request } = protocol({ module: 108, manager: 'backpack', lists: UShort });

export class AttributeInfo extends record({ type: VarInt, value: VarInt }) {}

/** One owned stack or piece, wherever it lies. */
export class ItemInfo extends record({
  itemId: Id,
  itemModelId: VarInt,
  num: VarInt,
  isbind: Byte,
  gridId: VarInt,
  lostTime: VarInt,
  strenthenLv: VarInt,
  extraNum: VarInt,
  parameters: Str,
  magicAttributeInfos: list(AttributeInfo),
  enchantAttributeInfos: list(AttributeInfo),
  reincarnateLv: VarInt,
}) {}

export class SimpleItemInfo extends record({ itemModelId: VarInt, num: VarInt, reincarnateLv: VarInt }) {}

/** Drawn; the other type is 1 for what is rare and told to everybody. */
export class BriefItemInfo extends record({ itemModelId: VarInt, num: VarInt, bind: Byte, othertype: VarInt }) {}

/** What the server shows or hands out. */
export class TempItemInfo extends record({
  itemId: Id,
  mod: VarInt,
  num: VarInt,
  isbind: Byte,
  ltime: VarInt,
  ldate: Str,
  parameters: Str,
}) {}

/** Gold taken out of the wallet (1) or put in by trade (0). */
export class Walletlog extends record({ type: VarInt, time: VarInt, num: VarInt }) {}

export class ResItemInfosMessage extends received(108101, { cellnum: VarInt, items: list(ItemInfo) }) {}

/** Type 1: something new has been obtained; 2: and its player has bought, made or chosen it. */
export class ResItemAddMessage extends received(108102, { type: Byte, item: ItemInfo }) {}

export class ResItemChangeMessage extends received(108103, { type: Byte, item: ItemInfo }) {}

export class ResItemRemoveMessage extends received(108104, { itemId: Id }) {}

export class ResUseItemSuccessMessage extends received(108105, { itemModelId: VarInt, num: VarInt }) {}

export class ResBackpackFullMessage extends unheeded(108106, {}) {}

/** Picked up from the ground. */
export class ResTakeUpSuccessMessage extends received(108107, { itemIds: list(Id) }) {}

/** Cells are those of the bag (1), the warehouse (2) or the finds of treasure hunts (3). */
export class ResCellTimeMessage extends unheeded(108108, { cellId: VarInt, type: Byte, timeRemaining: VarInt }) {}

export class ResOpenCellResultMessage extends unheeded(108109, { cellId: VarInt, type: Byte, isSuccess: VarInt }) {}

/** What a gift holds, and the gold that opens it. */
export class ResGiftinfoToClientMessage extends unheeded(108110, {
  gold: VarInt,
  itemId: Id,
  itemModelId: VarInt,
  items: list(TempItemInfo),
}) {}

/** These fly into the bag. */
export class ResFlyItemInfoToClientMessage extends received(108111, { type: VarInt, itemModelIds: list(VarInt) }) {}

/** In no order. */
export class ResGetwalletlogMessage extends unheeded(108112, { walletlogs: list(Walletlog) }) {}

export class ResGetwalletnumMessage extends unheeded(108113, { num: VarInt }) {}

/** What has come out of so many gifts of this model. */
export class ResUseGiftGetItemsMessage extends received(108114, {
  items: list(SimpleItemInfo),
  itemModel: VarInt,
  itemNum: VarInt,
}) {}

/** With type 1, there is a button to claim. */
export class ResItemDisplayPanelInfoToClientMessage extends received(108115, {
  type: VarInt,
  title: Str,
  content: Str,
  items: list(SimpleItemInfo),
}) {}

export class ReqGetItemsMessage extends request(108201, {}) {}

export class ReqMoveItemMessage extends request(108202, { itemId: Id, toGridId: VarInt }) {}

export class ReqUseItemMessage extends request(108203, { itemId: Id, num: VarInt }) {}

export class ReqDelItemMessage extends request(108204, { itemId: Id }) {}

/** To tidy the bag. */
export class ReqClearUpGoodsMessage extends request(108205, {}) {}

export class ReqCellTimeQueryMessage extends request(108208, { cellId: VarInt }) {}

export class ReqDiscardMessage extends request(108209, { cellId: VarInt }) {}

export class ReqDestroyMessage extends request(108210, { cellId: VarInt }) {}

export class ReqTakeUpMessage extends request(108211, { goodsId: list(Id) }) {}

/** For gold. */
export class ReqOpenCellMessage extends request(108212, { cellId: VarInt, type: Byte }) {}

/** The one whose time has come. */
export class ReqOpenTimeCellMessage extends request(108213, { type: Byte }) {}

export class ReqSplitItemMessage extends request(108214, { itemId: Id, num: VarInt }) {}

export class ReqGiftinfoToGameMessage extends request(108215, { itemId: Id, itemModelId: VarInt }) {}

export class ReqGetItemAloneMessage extends request(108216, { itemId: Id }) {}

/** 0 takes the gold out, 1 asks for the log, 2 for how much there is. */
export class ReqGetwalletMessage extends request(108217, { type: VarInt }) {}
