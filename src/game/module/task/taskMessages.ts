import { Id, list, VarInt } from '#engine/net/codec';
import { protocol } from '#game/net/protocol';

const { record, received, request } = protocol({ module: 124, manager: 'task' });

/** Progress of one target: a monster, an item or a dungeon, depending on the quest's type. */
export class TaskSubRateInfo extends record({ modelId: VarInt, num: VarInt }) {}

/** A quest that the player has; `-1` without a time limit. */
export class TaskInfo extends record({
  taskId: Id,
  taskModelId: VarInt,
  taskSubType: VarInt,
  remainTiime: VarInt,
  taskSubRateInfolist: list(TaskSubRateInfo),
}) {}

/**
 * The model is that of the last finished step of the main quest; the counts are today's. Sent unasked after each login,
 * also to players without a quest. Otherwise the list of quests stays empty, and new quests are ignored.
 */
export class ResTaskInformationMessage extends received(124101, {
  acceptedList: list(TaskInfo),
  taskModelId: VarInt,
  dailyTaskTimes: VarInt,
  rewardTaskTimes: VarInt,
  guildTaskTimes: VarInt,
}) {}

/**
 * Sent unasked for each new quest: the server gives them by itself. Otherwise the quest is missing, and the player
 * doesn't set out for it.
 */
export class ResTaskAcceptedMessage extends received(124102, { taskInfo: TaskInfo }) {}

/** Sent unasked after each progress of a quest. Otherwise its count stands still. */
export class ResTaskChangeMessage extends received(124103, { taskInfo: TaskInfo }) {}

/** Sent unasked when a quest is handed in. Otherwise its line stays. */
export class ResTaskSubmitedMessage extends received(124104, { taskId: Id }) {}

export class ReqTaskListMessage extends request(124201, {}) {}

export class ReqAcceptTaskMessage extends request(124202, { taskModelId: VarInt }) {}

/** Hands in a quest. Sent without a tap 15 seconds after the talk has opened, unless the player has touched it. */
export class ReqfinishTaskMessage extends request(124203, { taskId: Id }) {}

export class ReqQuickfinishTaskMessage extends request(124204, { taskId: Id }) {}

export class ReqSkipTaskMessage extends request(124205, {}) {}
