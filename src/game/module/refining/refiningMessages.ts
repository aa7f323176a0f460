import { Byte, Id, list, UShort, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 204, manager: 'refining', lists: UShort });

/** Type 0 strengthened, 10 upgraded, 11 dismantled, 12 took a suit apart, 13 made one; all others composed. */
export class ResStrengthenResultMessage extends received(204102, { type: Byte, suc: Byte, itemInfo: ItemInfo }) {}

export class ReqExchangeGodEquipMessage extends request(204202, { itemModel: VarInt }) {}

/** With 1, the materials are the items given here; with 0 the server finds them. */
export class ReqComposeGodEquipMessage extends request(204203, {
  handleType: Byte,
  itemModel: VarInt,
  num: VarInt,
  itemIdList: list(Id),
}) {}

/** Auto 1 buys what is missing; the type is the item type of the piece. */
export class ReqStrengthenMessage extends request(204205, { itemId: Id, isAuto: Byte, type: VarInt }) {}

/** 1 infuses, 2 enchants; the piece lies in the bag (0), is worn (1), or is the mount's (2) or the companion's (3). */
export class ReqMagicGodEquipMessage extends request(204206, {
  magicType: Byte,
  needItem: Id,
  magicItemLocation: Byte,
  magicItem: Id,
  opType: Byte,
}) {}

export class ReqUprReincarnateEquipMessage extends request(204207, { itemId: Id }) {}

export class ReqDismantlrReincarnateEquipMessage extends request(204208, { itemId: list(Id) }) {}

/** 0 upgrades to a model of this item type, 1 dismantles. */
export class ReqUpOrDismantlrEquipMessage extends request(204209, {
  type: VarInt,
  itemType: VarInt,
  itemId: list(Id),
}) {}
