import { Byte, Id, Short, Str, VarInt } from '#engine/net/codec';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { PlayerAppearanceInfo } from '#game/module/player/playerRecords';
import { protocol } from '#game/net/protocol';

const { record, ignored, request } = protocol({ module: 122, manager: 'transactions' });

export class RoleModeInfo extends record({
  playerid: Id,
  playername: Str,
  playerlv: VarInt,
  appearanceInfo: PlayerAppearanceInfo,
}) {}

export class ResTransactionsLaunchMessage extends ignored(122101, {
  rolemodeinfo: RoleModeInfo,
  launchtime: VarInt,
  transid: Id,
}) {}

export class ResTransactionsCanceledMessage extends ignored(122102, {}) {}

/** `arolemodeinfo` is the player who has asked to trade. */
export class ResTransactionsStartMessage extends ignored(122103, {
  arolemodeinfo: RoleModeInfo,
  brolemodeinfo: RoleModeInfo,
}) {}

export class ResTransactionsIntoItemMessage extends ignored(122104, {
  playerid: Id,
  itemposition: Short,
  iteminfo: ItemInfo,
}) {}

export class ResTransactionsRemoveItemMessage extends ignored(122105, { playerid: Id, itemid: Id }) {}

export class ResTransactionsChangeGoldMessage extends ignored(122106, { playerid: Id, gold: VarInt }) {}

export class ResTransactionsChangeYuanbaoMessage extends ignored(122107, { playerid: Id, yuanbao: VarInt }) {}

/** `state` 0: trading, 1: own side locked, 2: agreed. */
export class ResTransactionsSetStateMessage extends ignored(122108, { playerid: Id, state: Byte }) {}

export class ResTransactionsSuccessMessage extends ignored(122109, { tsexp: Id }) {}

/** `errorid` 1: the item can't be traded, 2: too much gold, 3: too much yuanbao. */
export class ResTransactionsErrorMessage extends ignored(122111, { errorid: VarInt }) {}

export class ReqTransactionsLaunchMessage extends request(122201, { playerid: Id }) {}

export class ReqTransactionsAcceptMessage extends request(122202, { transid: Id }) {}

export class ReqTransactionsRefuseMessage extends request(122203, { transid: Id }) {}

export class ReqTransactionsCanceledMessage extends request(122204, {}) {}

export class ReqTransactionsIntoItemMessage extends request(122205, { itemposition: Short, itemid: Id }) {}

export class ReqTransactionsRemoveItemMessage extends request(122206, { itemid: Id }) {}

export class ReqTransactionsChangeGoldMessage extends request(122207, { gold: VarInt }) {}

export class ReqTransactionsChangeYuanbaoMessage extends request(122208, { yuanbao: VarInt }) {}

export class ReqTransactionsSetStateMessage extends request(122209, { state: Byte }) {}

/** `state` 1 refuses all trades. */
export class ReqAutorefusaldealMessage extends request(122211, { state: Byte }) {}
