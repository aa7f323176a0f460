import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 190, manager: 'special' });

/** A card, its seconds left, and today's gift: 0 nothing, 1 is waiting, 2 has been taken. */
export class SpecialInfo extends record({ type: Byte, time: VarInt, state: Byte }) {}

export class SpecialDataInfo extends record({ infoList: list(SpecialInfo) }) {}

export class ResSpecialDataInfoToClientMessage extends received(190101, { specialDataInfo: SpecialDataInfo }) {}

export class ReqSpecialDataInfoToGameMessage extends request(190201, {}) {}

/** Unused: cards are bought with money. 0 is all of them. */
export class ReqBuySpecialToGameMessage extends request(190202, { type: Byte }) {}

export class ReqGetSpecialAwardToGameMessage extends request(190203, { type: Byte }) {}
