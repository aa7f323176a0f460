import { Byte, Id, list, Str, UShort, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received } = protocol({ module: 108, manager: 'backpack', lists: UShort });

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

export class ResItemInfosMessage extends received(108101, { cellnum: VarInt, items: list(ItemInfo) }) {}

/** Type 1: something new has been obtained. */
export class ResItemAddMessage extends received(108102, { type: Byte, item: ItemInfo }) {}

export class ResItemChangeMessage extends received(108103, { type: Byte, item: ItemInfo }) {}

export class ResItemRemoveMessage extends received(108104, { itemId: Id }) {}

export class ResUseItemSuccessMessage extends received(108105, { itemModelId: VarInt, num: VarInt }) {}
