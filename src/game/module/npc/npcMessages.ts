import { Id, list, Str, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, ignored, request } = protocol({ module: 104, manager: 'npc' });

/** `serviceId` is an `NpcTaskType`, `level` the level that the player needs. */
export class ServiceInfo extends record({
  serviceId: VarInt,
  serviceName: Str,
  level: VarInt,
  serviceParameter: Str,
}) {}

export class ResNpcServicesMessage extends received(104101, { npcId: Id, services: list(ServiceInfo) }) {}

/**
 * `costtime` is in ms. Sent unasked for each further plant of a gathering quest, once one is gathered. Otherwise the
 * player has to tap each plant.
 */
export class ResStartGatherMessage extends received(104102, { personId: Id, tatget: Id, costtime: VarInt }) {}

export class ResStopGatherMessage extends received(104103, { personId: Id }) {}

export class ResNpcActionMessage extends ignored(104104, { npcId: Id, tatget: Id, actionType: VarInt }) {}

export class ResTaskNpcGatherFinishMessage extends received(104105, { npcId: Id }) {}

export class ResNpcHpChangeMessage extends ignored(104106, { npcId: Id, currentHp: VarInt }) {}

/** `state` 0: stands, 1: walks, 2: is being gathered. */
export class ResNpcStateChangeMessage extends received(104107, { npcId: Id, state: VarInt }) {}

/** `gaherNums`: number of chests that the player has opened. */
export class ResNpcGatherNumsInfoMessage extends received(104108, { gaherNums: VarInt }) {}

/** Sent without a tap on arrival at the NPC of a quest or an escort. */
export class ReqNpcServicesMessage extends request(104201, { npcId: Id }) {}

export class ReqServiceMessage extends request(104202, { npcId: Id, serviceParameter: Str }) {}
