import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 190, manager: 'special' });

/** A privilege card with its remaining seconds. State of today's reward: 0 none, 1 can be claimed, 2 claimed. */
export class SpecialInfo extends record({ type: Byte, time: VarInt, state: Byte }) {}

export class SpecialDataInfo extends record({ infoList: list(SpecialInfo) }) {}

/**
 * Sent unasked after each login, each purchase of a privilege card and each claim of its gift. Otherwise the page shows
 * the old state until it is opened again.
 */
export class ResSpecialDataInfoToClientMessage extends received(190101, { specialDataInfo: SpecialDataInfo }) {}

export class ReqSpecialDataInfoToGameMessage extends request(190201, {}) {}

/** Unused, since the cards are bought with real money. `type` 0 buys all. */
export class ReqBuySpecialToGameMessage extends request(190202, { type: Byte }) {}

export class ReqGetSpecialAwardToGameMessage extends request(190203, { type: Byte }) {}
