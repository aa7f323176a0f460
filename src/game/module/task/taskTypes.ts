import type { Q_mission_base } from '#game/data/bean/tasks';

/** The lists in which tasks stand. */
export const EnumTaskType = {
  TYPE_MAIN: 1,
  TYPE_DAY: 2,
  TYPE_GUILD: 3,
  /** Bounties. */
  CONQUER: 4,
  TYPE_BRANCH: 5,
  /** What the client itself adds while an escort is under way. */
  CLIENT_CONVOY: -1,
} as const;

/** After the errands of the day that are counted come rounds without end, worth little more than the hunt itself. */
export const IsRound = (row: Q_mission_base): boolean =>
  row.q_mission_mainType === EnumTaskType.TYPE_DAY && !row.q_completions;

/** What has to be done. */
export const NpcSubTaskType = {
  TASK_TALK: 1,
  TASK_MONSTER: 2,
  TASK_MONSTER_PROPS: 3,
  TASK_COLLECT_PROPS: 4,
  TASK_USE_PROPS: 5,
  TASK_ZONE: 6,
  TASK_PASS_ZONE: 7,
} as const;

export const EnumTaskState = {
  STATE_UNGET: 0,
  STATE_RUNNING: 1,
  /** All is done; it waits to be handed in. */
  STATE_UNSUBMIT: 2,
} as const;
export type TaskState = (typeof EnumTaskState)[keyof typeof EnumTaskState];
