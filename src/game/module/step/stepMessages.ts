import { list, UShort, VarInt } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 148, manager: 'step', lists: UShort });

/** Where the player stands; box 0 is the start, the first award lies on box 1. */
export class StepDataInfo extends record({
  boxId: VarInt,
  layer: VarInt,
  doubleFlage: VarInt,
  awardInfos: list(TempItemInfo),
}) {}

export class ResStepDataInfoToClientMessage extends received(148101, { stepDataInfo: StepDataInfo }) {}

/** The die, and where it has led. */
export class ResThrowResultToClientMessage extends received(148102, {
  num: VarInt,
  boxId: VarInt,
  layer: VarInt,
  awardInfo: TempItemInfo,
}) {}

export class ReqStepDataInfoToGameMessage extends request(148201, {}) {}

export class ReqThrowToGameMessage extends request(148202, {}) {}
