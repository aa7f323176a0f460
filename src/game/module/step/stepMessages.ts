import { list, UShort, VarInt } from '#engine/net/codec';
import { TempItemInfo } from '#game/module/backpack/backpackMessages';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 148, manager: 'step', lists: UShort });

/** Position on the dice road. Box 0 is the start, the first reward is on box 1. `layer` is the floor. */
export class StepDataInfo extends record({
  boxId: VarInt,
  layer: VarInt,
  doubleFlage: VarInt,
  awardInfos: list(TempItemInfo),
}) {}

export class ResStepDataInfoToClientMessage extends received(148101, { stepDataInfo: StepDataInfo }) {}

/** The number thrown, and the new position. */
export class ResThrowResultToClientMessage extends received(148102, {
  num: VarInt,
  boxId: VarInt,
  layer: VarInt,
  awardInfo: TempItemInfo,
}) {}

export class ReqStepDataInfoToGameMessage extends request(148201, {}) {}

export class ReqThrowToGameMessage extends request(148202, {}) {}
