import type { SceneNpc } from '#game/base/scene/obj/sceneNpc';
import { Q_mission_base, Q_mission_reword, Q_mission_section, Q_mission_segment } from '#game/data/bean/tasks';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { assign } from '#platform/assign';
import type { Point } from '#platform/point';
import type { TaskInfo } from './taskMessages';
import { EnumTaskState, EnumTaskType, NpcSubTaskType, type TaskState } from './taskTypes';

const { STATE_UNGET, STATE_RUNNING, STATE_UNSUBMIT } = EnumTaskState;

/** The place of a quest, and its first target. */
export interface TaskCondition {
  mapId: number;
  pos: Point | null;
  conditionId: number;
  num: number;
}

interface QuestTarget {
  modelId: string;
  count: number;
}

const IntegersIn = (text: string) => text.split(',').map((part) => Number.parseInt(part, 10));

function TargetsOf(text: string | null): QuestTarget[] {
  return (text ?? '')
    .split(';')
    .filter(Boolean)
    .map((one) => {
      const [modelId, count] = one.split(',');
      return { modelId, count: Number.parseInt(count, 10) };
    });
}

const HandsInAt = (npc: number) => (task: TaskInfo) => {
  const { q_mission_mainType: type, q_deal_mission: payer } = Q_mission_base.Get(task.taskModelId)!;
  return type === EnumTaskType.CONQUER && Number(payer) === npc && Mgr.task.IsDone(task.taskModelId);
};

/** Functions that read the quest tables and the progress of the player's quests. */
export const TaskUtil = {
  GetTaskCondition(taskModelId: number): TaskCondition {
    const condition: TaskCondition = { mapId: 0, pos: null, conditionId: 0, num: 0 };
    const row = Q_mission_base.Get(taskModelId);
    const [mapId, x, y, target] = IntegersIn(row?.q_pathing?.split(';')[0] ?? '');
    if (y !== undefined) assign(condition, { mapId, pos: { x, y }, conditionId: target ?? 0 });
    const [aim] = TargetsOf(row?.q_finish_information_str ?? null);
    if (aim) assign(condition, { conditionId: Number.parseInt(aim.modelId, 10), num: aim.count });
    return condition;
  },

  /** Undefined if no table has the quest. */
  CheckTaskComplate(taskModelId: number, taskInfo: TaskInfo | null): TaskState | undefined {
    const row = Q_mission_base.Get(taskModelId);
    if (!row) return undefined;
    if (!taskInfo || !Mgr.task.GetTaskInfo(taskModelId)) return STATE_UNGET;
    if (row.q_mission_type === NpcSubTaskType.TASK_TALK) return STATE_UNSUBMIT;
    const aims = TargetsOf(row.q_finish_information_str);
    const rates = taskInfo.taskSubRateInfolist;
    // The list is empty before the first progress.
    if (!aims.length || rates.length !== aims.length) return STATE_RUNNING;
    const areReached = aims.flatMap(({ modelId, count }) =>
      rates.filter((rate) => rate.modelId === Number(modelId)).map(({ num }) => num >= count),
    );
    return areReached.length && areReached.every(Boolean) ? STATE_UNSUBMIT : STATE_RUNNING;
  },

  /** Returns for each target the progress, the number needed, and the model. */
  GetTaskComplate(taskModelId: number, taskInfo: TaskInfo | null): [reached: number, needed: number, model?: string][] {
    const row = Q_mission_base.Get(taskModelId);
    if (!row) return [];
    if (row.q_mission_type === NpcSubTaskType.TASK_TALK) return [[1, 1]];
    const rates = taskInfo?.taskSubRateInfolist ?? [];
    return TargetsOf(row.q_finish_information_str).map(({ modelId, count }) => [
      rates.find((rate) => rate.modelId === Number(modelId))?.num ?? 0,
      count,
      modelId,
    ]);
  },

  /** Returns the models of the targets that the quest still needs. */
  MissingModels: (task: TaskInfo | null): number[] =>
    (task ? TaskUtil.GetTaskComplate(task.taskModelId, task) : [])
      .filter(([reached, needed]) => reached < needed)
      .map(([, , model]) => Number(model)),

  GetNpcIdBySegment: (segmentId: number): number => Q_mission_segment.Get(segmentId)?.q_mission_npc ?? 0,

  GetNpcIdByTask(taskModelId: number, state: TaskState): number {
    const row = Q_mission_base.Get(taskModelId);
    const segment = state === STATE_UNGET ? row?.q_receive_mission : row?.q_deal_mission;
    return TaskUtil.GetNpcIdBySegment(Number(segment));
  },

  /** Called when the player selects an NPC. Returns true if the NPC pays a finished bounty, and does nothing else. */
  DoSpecialWithSelectNpc(npcModelId: number): boolean {
    const bounty = Mgr.task.GetAllTaskInfo().find(HandsInAt(npcModelId));
    if (bounty) TaskUtil.ShowConquerMissionPanel(bounty, true);
    return !!bounty;
  },

  UpdateSpecialTaskState: ({ nBodyModelId }: SceneNpc): boolean =>
    Mgr.task.GetAllTaskInfo().some(HandsInAt(nBodyModelId)),

  ShowConquerMissionPanel(taskInfo: TaskInfo, finished = false): void {
    Mgr.uiMgr.ShowPanelByType('TaskXuanShangRenWuExt').UpdateView(taskInfo, finished);
  },

  /** Returns the rewards of any bounty at the player's level, of the last one of the day, and of this one. */
  GetConquerMissionRewards(row: Q_mission_base | null, lastOne = false): Item[] {
    if (!row) return [];
    const level = Q_mission_section.Get(`${Mgr.player.mainPlayer.attributeData.level}_${EnumTaskType.CONQUER}_0`);
    const lists = [
      level?.q_single_reward,
      lastOne && level?.q_sec_rewards,
      Q_mission_reword.Get(row.q_reword_id)?.q_reward,
    ];
    return lists.flatMap((list) => ItemUtil.ParseReward(list || null));
  },
};
