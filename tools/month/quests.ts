import { Position } from '../../src/engine/net/position.ts';
import { Q_npc } from '../../src/game/data/bean/npcs.ts';
import { Q_mission_base, Q_mission_segment } from '../../src/game/data/bean/tasks.ts';
import { ReqJumpMessage } from '../../src/game/module/map/mapMessages.ts';
import { ReqNpcServicesMessage } from '../../src/game/module/npc/npcMessages.ts';
import { IsInterlude, IsWatch } from '../../src/game/module/task/interludeIds.ts';
import { ReqfinishTaskMessage, type TaskInfo } from '../../src/game/module/task/taskMessages.ts';
import { cellSize } from '../../world/content/places.ts';
import { availableNpcQuest, isBountyOffered } from '../../world/features/tasks.ts';
import { cellCenter } from '../../world/ground/maps.ts';
import { npcByName } from '../../world/tables/people.ts';
import { questGoalTypes as kind, questTypes as list } from '../../world/tables/tasks.ts';
import { convoy } from './battles.ts';
import { clearDungeon } from './dungeons.ts';
import type { Habit } from './habits.ts';
import type { Act, SimulatedPlayer } from './simulatedPlayer.ts';

/** Returns true for an escort, the only daily quest that is neither a hunt nor a gathering. */
const isEscort = (row: Q_mission_base) => row.q_mission_type === kind.act && row.q_reset_period > 0;
/** Seconds to read a dialogue. */
const dialogueSeconds = 7;

const rowOf = ({ taskModelId }: TaskInfo) => Q_mission_base.Get(taskModelId)!;

/** Minutes until a quest that has failed is tried again: monsters respawn soon, a boss or the player needs longer. */
const retryMinutes = { soon: 1, later: 10, muchLater: 60 };
/** Maximum milliseconds of a fight: a monster that lives longer is too strong for one player. */
const maxFightMs = 120_000;

const isCommon = (model: number) => !IsInterlude(model);

const taskOf = (person: SimulatedPlayer, type: number, isMeant = isCommon): TaskInfo | undefined =>
  [...person.diary.tasks.values()].find(
    (task) =>
      rowOf(task).q_mission_mainType === type &&
      isMeant(task.taskModelId) &&
      person.world.now >= (person.diary.retryAt.get(task.taskModelId) ?? 0),
  );

const isHeld = (person: SimulatedPlayer, { taskId }: TaskInfo) => person.diary.tasks.has(taskId.ToNumber());

const aimsOf = (row: Q_mission_base) =>
  (row.q_finish_information_str ?? '')
    .split(';')
    .filter(Boolean)
    .map((aim) => aim.split(',').map(Number));

/** Returns how much is left of each target. */
function left(person: SimulatedPlayer, task: TaskInfo): [model: number, num: number][] {
  const now = person.diary.tasks.get(task.taskId.ToNumber());
  if (!now) return [];
  return aimsOf(rowOf(now))
    .map(([model, num], i): [number, number] => [model, num - (now.taskSubRateInfolist[i]?.num ?? 0)])
    .filter(([, num]) => num > 0);
}

function* speakTo(person: SimulatedPlayer, model: number): Act {
  const npc = Q_npc.Get(model)!;
  yield* person.goTo(npc.q_map, npc.q_px, npc.q_py);
  const here = person.player.line?.npcs.find(({ npcModelId }) => npcModelId === model);
  if (here) person.sendRequest(new ReqNpcServicesMessage({ npcId: here.npcId }));
  yield dialogueSeconds;
}

/** Returns the id of the NPC to whom a finished quest is handed in, if there is one. */
function takerOf({
  q_mission_id,
  q_mission_mainType: type,
  q_deal_mission,
  q_receive_mission,
}: Q_mission_base): number | undefined {
  if (type === list.bounty) return Number(q_deal_mission);
  if (q_receive_mission) return Q_mission_segment.Get(Number(q_receive_mission))?.q_mission_npc;
  return Q_npc.GetList().find(({ q_task }) => q_task?.split(';').map(Number).includes(q_mission_id))?.q_id;
}

/** Does what a quest asks for, and hands it in. */
function* finishQuest(person: SimulatedPlayer, task: TaskInfo): Act {
  const row = rowOf(task);
  const [map, x, y] = (row.q_pathing ?? '').split(',').map(Number);
  // The quest's targets may have been reached on the way.
  if (!left(person, task).length) yield 1;
  else if (row.q_mission_type === kind.kill) {
    yield* person.goTo(map, cellCenter(x), cellCenter(y));
    const targets = () => left(person, task);
    const ends = person.world.now + maxFightMs;
    yield* person.fight(
      ({ row: { q_id } }) => targets().some(([model]) => model === q_id),
      () => !targets().length || person.world.now > ends,
    );
  } else if (row.q_mission_type === kind.gather) {
    yield* person.goTo(map, cellCenter(x), cellCenter(y));
    for (let wait = 0; left(person, task).length && wait < 300; wait++) {
      const [[model]] = left(person, task);
      const plant = person.player.line!.npcs.find(({ npcModelId }) => npcModelId === model);
      if (plant && wait % 20 === 0) {
        yield* person.goTo(map, plant.x, plant.y);
        person.sendRequest(new ReqNpcServicesMessage({ npcId: plant.npcId }));
      }
      yield 1;
    }
  } else if (isEscort(row)) yield* convoy(person);
  else if (row.q_mission_type === kind.act) {
    const from = person.player.positionAt(person.world.now);
    const to = { x: from.x + cellSize, y: from.y };
    person.sendRequest(new ReqJumpMessage({ positions: [from, to].map((at) => new Position(at.x, at.y)) }));
    yield 2;
  } else if (row.q_mission_type === kind.enter || row.q_mission_type === kind.clear)
    yield* clearDungeon(person, aimsOf(row)[0][0]);
  if (left(person, task).length || !isHeld(person, task)) return;
  const taker = takerOf(row);
  if (taker) yield* speakTo(person, taker);
  if (isHeld(person, task)) person.sendRequest(new ReqfinishTaskMessage({ taskId: task.taskId }));
  yield 2;
}

const questHabit = (name: string, type: number, isMeant = isCommon): Habit => ({
  name,
  every: 0,
  isDue: (person) => !!taskOf(person, type, isMeant),
  *do(person) {
    const task = taskOf(person, type, isMeant)!;
    yield* finishQuest(person, task);
    // A side quest that was too hard can wait, the main quest can't.
    const wait = { [list.main]: retryMinutes.later, [list.branch]: retryMinutes.muchLater }[type] ?? retryMinutes.soon;
    // A player who has run through an exit turns back, and tries the quest again at once.
    const isAstray = !person.player.line;
    if (isHeld(person, task) && !isAstray) person.diary.retryAt.set(task.taskModelId, person.world.now + wait * 60_000);
  },
});

/** Returns the id of an NPC with a new side quest. */
const npcWithQuest = ({ player }: SimulatedPlayer) =>
  Q_npc.GetList().find(({ q_id }) => availableNpcQuest(player, q_id))?.q_id;

export const story = questHabit('main quest', list.main);
/** The habit for interludes, except their last part: any experience that the player gains counts for that. */
export const interlude = questHabit('interludes', list.branch, (model) => IsInterlude(model) && !IsWatch(model));
/** Returns true for the daily quests after the first ten, which hardly pay more than hunting. */
const isRound = (person: SimulatedPlayer) => !rowOf(taskOf(person, list.daily)!).q_completions;
const daily = questHabit('daily quests', list.daily);
export const dailyQuests: readonly Habit[] = [
  { ...daily, isDue: (person) => daily.isDue!(person) && !isRound(person) },
  questHabit('bounty quests', list.bounty),
  questHabit('guild quests', list.guild),
];
/** Asks the NPC of the board for a bounty. */
export const bountyBoard: Habit = {
  name: 'bounty quests',
  every: 10,
  isDue: ({ player }) => isBountyOffered(player),
  *do(person) {
    yield* speakTo(person, npcByName('bounty').id);
  },
};
export const rounds: Habit = { ...daily, name: 'rounds' };
/** One side quest an evening is done before everything that can wait. */
export const firstSideQuest: Habit = {
  name: 'side quests',
  isDue: (person) => npcWithQuest(person) !== undefined,
  *do(person) {
    yield* speakTo(person, npcWithQuest(person)!);
    const task = taskOf(person, list.branch);
    if (task) yield* finishQuest(person, task);
  },
};
export const sideQuests: readonly Habit[] = [
  questHabit('side quests', list.branch),
  {
    name: 'side quests',
    every: 0,
    isDue: (person) => npcWithQuest(person) !== undefined,
    *do(person) {
      yield* speakTo(person, npcWithQuest(person)!);
    },
  },
];
