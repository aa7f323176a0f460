import { Byte, Id, list, Str, UShort, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record } = protocol({ module: 108, manager: 'backpack', lists: UShort });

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
