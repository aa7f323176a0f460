import { Byte, Id, list, UShort, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { received, request } = protocol({ module: 204, manager: 'refining', lists: UShort });

/**
 * `type` 0: strengthening, 10: upgrading, 11: dismantling, 12: dismantling a suit, 13: making a suit piece; all others:
 * combining. After a failure `itemInfo` may be empty.
 */
export class ResStrengthenResultMessage extends received(204102, { type: Byte, suc: Byte, itemInfo: ItemInfo }) {}

export class ReqExchangeGodEquipMessage extends request(204202, { itemModel: VarInt }) {}

/** `handleType` 1: `itemIdList` has the materials; 0: the server chooses them. */
export class ReqComposeGodEquipMessage extends request(204203, {
  handleType: Byte,
  itemModel: VarInt,
  num: VarInt,
  itemIdList: list(Id),
}) {}

/**
 * `isAuto` 1 buys what is missing. `type` is the item type of the piece. Refuse it with `ResStrengthenResultMessage`,
 * too: repeated strengthening waits for that.
 */
export class ReqStrengthenMessage extends request(204205, { itemId: Id, isAuto: Byte, type: VarInt }) {}

/** `magicType` 1: infuse, 2: enchant. The piece is in the bag (0), worn (1), the mount's (2) or the companion's (3). */
export class ReqMagicGodEquipMessage extends request(204206, {
  magicType: Byte,
  needItem: Id,
  magicItemLocation: Byte,
  magicItem: Id,
  opType: Byte,
}) {}

export class ReqUprReincarnateEquipMessage extends request(204207, { itemId: Id }) {}

export class ReqDismantlrReincarnateEquipMessage extends request(204208, { itemId: list(Id) }) {}

/** `type` 0 upgrades to a model of `itemType`, 1 dismantles. */
export class ReqUpOrDismantlrEquipMessage extends request(204209, {
  type: VarInt,
  itemType: VarInt,
  itemId: list(Id),
}) {}
