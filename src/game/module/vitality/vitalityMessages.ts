import { Byte, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 205, manager: 'vitality' });

/** `state` of the reward: 0 not available, 1 can be claimed, 2 claimed. */
export class VitalityTaskInfo extends record({ model: VarInt, count: VarInt, state: Byte }) {}

export class VitalityInfo extends record({
  value: VarInt,
  history: VarInt,
  taskInfos: list(VitalityTaskInfo),
  hasGetAwardList: list(VarInt),
}) {}

export class ResSendVitalityInfoMessage extends received(205101, { vitalityInfo: VitalityInfo }) {}

export class ReqGetAwardMessage extends request(205201, { awardModel: VarInt }) {}

export class ReqGetVTaskAwardMessage extends request(205202, { taskModel: VarInt }) {}
