/** `q_mission_mainType`. */
export const EnumTaskType = {
  TYPE_MAIN: 1,
  TYPE_DAY: 2,
  TYPE_GUILD: 3,
  /** Bounty quests. */
  CONQUER: 4,
  TYPE_BRANCH: 5,
  /** The client's own line in the tracker during an escort. */
  CLIENT_CONVOY: -1,
} as const;

/** `q_mission_type`. */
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
  /** Done, but not handed in. */
  STATE_UNSUBMIT: 2,
} as const;
export type TaskState = (typeof EnumTaskState)[keyof typeof EnumTaskState];
