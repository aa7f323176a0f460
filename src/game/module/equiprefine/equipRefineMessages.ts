import { Byte, Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 234, manager: 'equipRefine' });

/** The refining stones in one slot, as pairs: a model, and how many of it. */
export class EquipRefineInfo extends record({ equipLocation: Byte, refinelList: list(VarInt) }) {}

export class RefineSysInfo extends record({ sysType: VarInt, equipRefinelList: list(EquipRefineInfo) }) {}

export class EquipPosSuitInfo extends record({ equipPos: VarInt, equipSuit: VarInt, itemType: VarInt }) {}

/**
 * Sent unasked after each login. Otherwise cards and the combat power of gear lack the refining stones until the
 * refining page was opened.
 */
export class ResEquipRefineAllInfoToClientMessage extends received(234101, { refineSysInfos: list(RefineSysInfo) }) {}

export class ResEquipRefineInfoToClientMessage extends received(234102, {
  sysType: VarInt,
  refineSysInfo: RefineSysInfo,
}) {}

export class ResEquipPosSuitInfoToClientMessage extends received(234103, { equipPosSuitInfo: EquipPosSuitInfo }) {}

/** Sent unasked after each login. Otherwise the suit page offers the first star again. */
export class ResEquipPosSuitAllInfoToClientMessage extends received(234104, {
  equipPosSuitInfolist: list(EquipPosSuitInfo),
}) {}

/**
 * The suit rank goes from 1 (blue) to 4 (red). The history has pairs of a slot and the best quality ever worn there.
 */
export class ResEquipSuitRankToClientMessage extends ignored(234105, {
  suitRank: VarInt,
  rankHistoryList: list(VarInt),
  suitSet: list(VarInt),
}) {}

/** -1 requests the player's own gear. */
export class ReqEquipRefineInfoToGameMessage extends request(234201, { sysType: VarInt }) {}

/** Uses up the items as refining stones. */
export class ReqEquipRefineChangeToGameMessage extends request(
  234202,
  {
    sysType: VarInt,
    equipLocation: VarInt,
    itemIds: list(Id),
  },
  { answer: ResEquipRefineInfoToClientMessage, isAnswerTo: (request, answer) => request.sysType === answer.sysType },
) {}

/** Raises the suit star of a slot. */
export class ReqEquipPosSuitChangeToGameMessage extends request(
  234203,
  { equipLocation: VarInt, itemType: VarInt },
  {
    answer: ResEquipPosSuitInfoToClientMessage,
    isAnswerTo: ({ equipLocation, itemType }, { equipPosSuitInfo: suitInfo }) =>
      equipLocation === suitInfo.equipPos && itemType === suitInfo.itemType,
  },
) {}
