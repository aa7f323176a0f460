import { Id, list, VarInt } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { ignored, request } = protocol({ module: 164, manager: 'selectgift' });

/** The prices and the contents of the eight choices. */
export class ResSendSelectGiftInfoToClientMessage extends ignored(164101, {
  itemGiftId: Id,
  itemGiftModelId: VarInt,
  costTypeList: list(VarInt),
  costList: list(VarInt),
  itemInfoList1: list(TempItemInfo),
  itemInfoList2: list(TempItemInfo),
  itemInfoList3: list(TempItemInfo),
  itemInfoList4: list(TempItemInfo),
  itemInfoList5: list(TempItemInfo),
  itemInfoList6: list(TempItemInfo),
  itemInfoList7: list(TempItemInfo),
  itemInfoList8: list(TempItemInfo),
}) {}

export class ReqSelectGiftInfoToGameMessage extends request(164201, { itemGiftId: Id }) {}

export class ReqUseSelectGiftToGameMessage extends request(164202, { itemGiftId: Id, index: VarInt }) {}
