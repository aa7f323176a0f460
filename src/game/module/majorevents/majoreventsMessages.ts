import { list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received } = protocol({ module: 159, manager: 'majorevents' });

/**
 * `type` is an `EnumZoneActiveType`. `endTime` is the event's length in seconds. `status` 0: still to come, 1: on, 2:
 * over. Trackers and entrances go by the times alone: if an event ends early, `endTime` has to say how long it was.
 */
export class MajorEventInfo extends record({ type: VarInt, startTime: VarInt, endTime: VarInt, status: VarInt }) {}

/**
 * Sent unasked after each login: the events that are on. Otherwise running events have no cue and no button, and
 * players can't join them.
 */
export class ResSendMajorEventsInfoMessage extends received(159101, { majoreventsinfo: list(MajorEventInfo) }) {}

/**
 * `status` 2 for the guild's quiz also leads members out of the guild's map. Sent unasked after each login for each
 * event that isn't on (`status` and `endTime` 0), and when one begins (1) and ends (2). Otherwise its cue and its
 * button are missing, or stay: an event that has ended early during a lost connection goes on until its time is over.
 */
export class ResSendChangeMajorEventInfoMessage extends received(159102, { majoreventinfo: MajorEventInfo }) {}
