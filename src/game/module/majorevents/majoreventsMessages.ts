import { list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received } = protocol({ module: 159, manager: 'majorevents' });

/** `endTime` is the event's length in seconds. `status` 0: still to come, 1: on, 2: over. */
export class MajorEventInfo extends record({ type: VarInt, startTime: VarInt, endTime: VarInt, status: VarInt }) {}

export class ResSendMajorEventsInfoMessage extends received(159101, { majoreventsinfo: list(MajorEventInfo) }) {}

export class ResSendChangeMajorEventInfoMessage extends received(159102, { majoreventinfo: MajorEventInfo }) {}
