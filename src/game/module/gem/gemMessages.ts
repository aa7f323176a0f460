import { Byte, Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 182, manager: 'gem' });

export class GemItemInfo extends record({ gemModelId: VarInt, isbind: VarInt }) {}

/** The three lists run side by side, one entry for each gem. */
export class GemInfo extends record({
  itemType: VarInt,
  gemModelList: list(GemItemInfo),
  equipLocationList: list(VarInt),
  gemLocationList: list(VarInt),
}) {}

export class ResSendGemAllInfoToClientMessage extends received(182101, { gemInfos: list(GemInfo) }) {}

export class ResSendGemInfoToClientMessage extends received(182102, { itemType: VarInt, gemInfo: GemInfo }) {}

export class ReqGemInfoToGameMessage extends request(182201, { itemType: VarInt }) {}

/** 0 sets a gem in or replaces one, 1 upgrades, 2 takes it out; the gem's location is its slot, from 1. */
export class ReqGemChangeToGameMessage extends request(
  182202,
  {
    opType: Byte,
    itemType: VarInt,
    equipLocation: VarInt,
    gemId: Id,
    gemLocation: VarInt,
  },
  { answer: ResSendGemInfoToClientMessage, fits: (request, answer) => request.itemType === answer.itemType },
) {}
