import { Q_mission_base } from '#game/data/bean/tasks';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { IsWatch } from './interludeIds';
import type { Prey } from './prey';
import { EnumTaskType, IsRound } from './taskTypes';

const { TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_VIP, TYPE_WD, TYPE_XINGMO } = EnumZoneType;
const { TYPE_MAIN, TYPE_DAY, TYPE_GUILD, CONQUER, TYPE_BRANCH } = EnumTaskType;
/** Dungeons for one player: a defeat ends them. */
const soloDungeons: readonly number[] = [TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_VIP, TYPE_WD, TYPE_XINGMO];

/** What the player is doing, or on the way to do. */
export interface Goal {
  /** `quest` is any but the main quest; `event` is a timed event or a boss; `captain` is followed. */
  kind: 'none' | 'main' | 'quest' | 'hunt' | 'place' | 'event' | 'captain';
  /** The player has chosen it with a tap: nothing that comes by itself replaces it. */
  isChosen?: boolean;
  /** Id of the quest. */
  task?: number;
  /** Id of the quest that has just ended, until something follows it. */
  after?: number;
  /** The monster to hunt, if no quest names one. */
  prey?: Prey;
  /** What the player was about before asking to join an event. Forgotten when the server has agreed. */
  before?: Goal;
  /** Starts the goal; also called to restart it after an interruption. */
  Start?(): void;
  /**
   * On the way to a place, or for a quest: when and where the walk began, and the map where it ends. Null after the
   * arrival at a place, and if the player has stopped.
   */
  travel?: { since: number; from: string; map?: number; hasLanded?: boolean } | null;
}

/** What the player was doing when a monster won, or the connection was lost. */
export interface Interruption {
  goal: Goal;
  map: number;
  /** `EnumZoneType` of the dungeon; 0 outside. */
  dungeonType: number;
  followsMainQuest: boolean;
  /** The player hadn't stopped what leads to the goal. */
  isAtWork: boolean;
}

/**
 * Decides what the player does after a defeat, or after the connection was lost during a fight: `restart` the goal,
 * `rest` without auto-fight, or `stay` as it is. `isCarriedAway` is true if the player is on another map now.
 */
export function AfterInterruption(was: Interruption, isCarriedAway: boolean): 'restart' | 'rest' | 'stay' {
  const { kind, task, isChosen } = was.goal;
  // Following goes on after the revival, see `RecvResReviveSuccessMessage`.
  if (kind === 'captain') return 'stay';
  const startsAgain = was.dungeonType
    ? kind === 'main' && was.followsMainQuest && soloDungeons.includes(was.dungeonType)
    : was.isAtWork && (!!task || (kind === 'hunt' && !isChosen));
  if (startsAgain) return 'restart';
  return isCarriedAway ? 'rest' : 'stay';
}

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
