import { Q_mission_base } from '#game/data/bean/tasks';
import { IsWatch } from './interludeIds';
import type { Prey } from './prey';
import { EnumTaskType, IsRound } from './taskTypes';

const { TYPE_MAIN, TYPE_DAY, TYPE_GUILD, CONQUER, TYPE_BRANCH } = EnumTaskType;

/**
 * What the player wants to do. It outlasts dungeons, defeats, lost connections and windows: `CheckAutoTask` starts it
 * again when the player is idle.
 */
export interface Goal {
  /** `quest` is any but the main quest; `event` is a timed event or a boss; `captain` is followed. */
  kind: 'none' | 'main' | 'quest' | 'hunt' | 'place' | 'event' | 'captain';
  /** The player has chosen it with a tap: nothing that comes by itself replaces it. */
  isChosen?: boolean;
  /** Id of the quest. */
  task?: number;
  /** The monster to hunt, if no quest names one. */
  prey?: Prey;
  /** Goes on when this event is over. */
  afterwards?: Goal;
  /** Starts the goal, or its next step. Called again after each interruption. */
  Start?(): void;
  /**
   * `there`: the player has reached the place. `arrived`: the same, but nothing is to be done there, and the player stays.
   * `stopped`: the player has stopped on the way or at work. `over`: the event has ended.
   */
  stage?: 'onTheWay' | 'there' | 'arrived' | 'stopped' | 'over';
  /** The map to which the way leads. */
  map?: number;
}

/** True if the player has no goal, has stopped, or stays at a chosen place: only the main quest's next step may start. */
export const IsResting = ({ kind, stage }: Goal): boolean =>
  kind === 'none' || (kind !== 'event' && (stage === 'stopped' || stage === 'arrived'));

const ranks: Readonly<Record<number, number>> = {
  [TYPE_MAIN]: 6,
  // Also the talks and hunts of an interlude.
  [TYPE_BRANCH]: 5,
  [TYPE_DAY]: 3,
  [TYPE_GUILD]: 3,
  [CONQUER]: 2,
};
const interludeWatchRank = 4;
const roundRank = 1;

/** A quest that starts by itself interrupts those with a lower rank; a tap interrupts all. Hunting has rank 0. */
export function RankOf(taskModelId: number): number {
  const row = Q_mission_base.Get(taskModelId);
  if (!row) return 0;
  return IsWatch(taskModelId) ? interludeWatchRank : IsRound(row) ? roundRank : ranks[row.q_mission_mainType];
}
