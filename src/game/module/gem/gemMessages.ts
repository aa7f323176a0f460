import { Byte, Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 182, manager: 'gem' });

export class GemItemInfo extends record({ gemModelId: VarInt, isbind: VarInt }) {}

/** The three lists have an entry for each gem, in the same order. */
export class GemInfo extends record({
  itemType: VarInt,
  gemModelList: list(GemItemInfo),
  equipLocationList: list(VarInt),
  gemLocationList: list(VarInt),
}) {}

/**
 * Sent unasked after each login. Otherwise cards and the combat power of gear lack the gems until the gem page was
 * opened.
 */
export class ResSendGemAllInfoToClientMessage extends received(182101, { gemInfos: list(GemInfo) }) {}

export class ResSendGemInfoToClientMessage extends received(182102, { itemType: VarInt, gemInfo: GemInfo }) {}

const isOfItemType = (request: { itemType: number }, answer: { itemType: number }): boolean =>
  request.itemType === answer.itemType;

export class ReqGemInfoToGameMessage extends request(
  182201,
  { itemType: VarInt },
  { answer: ResSendGemInfoToClientMessage, isAnswerTo: isOfItemType },
) {}

/** `opType` 0 sets or replaces a gem, 1 upgrades it, 2 removes it. `gemLocation` is the socket, from 1. */
export class ReqGemChangeToGameMessage extends request(
  182202,
  {
    opType: Byte,
    itemType: VarInt,
    equipLocation: VarInt,
    gemId: Id,
    gemLocation: VarInt,
  },
  { answer: ResSendGemInfoToClientMessage, isAnswerTo: isOfItemType },
) {}
