import { Position } from '../../src/engine/net/position.ts';
import { Q_npc } from '../../src/game/data/bean/npcs.ts';
import { Q_mission_base, Q_mission_segment } from '../../src/game/data/bean/tasks.ts';
import { ReqJumpMessage } from '../../src/game/module/map/mapMessages.ts';
import { ReqNpcServicesMessage } from '../../src/game/module/npc/npcMessages.ts';
import { IsInterlude, IsWatch } from '../../src/game/module/task/interludeIds.ts';
import { ReqfinishTaskMessage, type TaskInfo } from '../../src/game/module/task/taskMessages.ts';
import { cellSize } from '../../world/content/places.ts';
import { availableNpcQuest } from '../../world/features/tasks.ts';
import { cellCenter } from '../../world/ground/maps.ts';
import { taskKind as kind, taskList as list } from '../../world/tables/tasks.ts';
import { convoy } from './battles.ts';
import { delve } from './dungeons.ts';
import type { Habit } from './habits.ts';
import type { Act, Person } from './person.ts';

/** Of what comes back each day, what is done and not killed is an escort. */
const isEscort = (row: Q_mission_base) => row.q_mission_type === kind.act && row.q_reset_period > 0;
/** Seconds: what somebody says is read. */
const reading = 7;

const rowOf = ({ taskModelId }: TaskInfo) => Q_mission_base.Get(taskModelId)!;

/** Minutes until he tries again what hasn’t gone well: beasts are soon back, a leader or he himself needs longer. */
const again = { soon: 1, later: 10, muchLater: 60 };
/** In ms: who still stands after so long is too much for one alone. */
const longest = 120_000;

const isCommon = (model: number) => !IsInterlude(model);

const taskOf = (person: Person, type: number, isMeant = isCommon): TaskInfo | undefined =>
  [...person.diary.tasks.values()].find(
    (task) =>
      rowOf(task).q_mission_mainType === type &&
      isMeant(task.taskModelId) &&
      person.world.now >= (person.diary.later.get(task.taskModelId) ?? 0),
  );

const isHeld = (person: Person, { taskId }: TaskInfo) => person.diary.tasks.has(taskId.ToNumber());

const aimsOf = (row: Q_mission_base) =>
  (row.q_finish_information_str ?? '')
    .split(';')
    .filter(Boolean)
    .map((aim) => aim.split(',').map(Number));

/** How much of each aim is still to be done. */
function left(person: Person, task: TaskInfo): [model: number, num: number][] {
  const now = person.diary.tasks.get(task.taskId.ToNumber());
  if (!now) return [];
  return aimsOf(rowOf(now))
    .map(([model, num], i): [number, number] => [model, num - (now.taskSubRateInfolist[i]?.num ?? 0)])
    .filter(([, num]) => num > 0);
}

function* speakTo(person: Person, model: number): Act {
  const npc = Q_npc.Get(model)!;
  yield* person.go(npc.q_map, npc.q_px, npc.q_py);
  const here = person.player.line?.npcs.find(({ npcModelId }) => npcModelId === model);
  if (here) person.sendRequest(new ReqNpcServicesMessage({ npcId: here.npcId }));
  yield reading;
}

/** Who waits for it, if somebody does. */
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

/** Does what a task asks for, and hands it in. */
function* fulfil(person: Person, task: TaskInfo): Act {
  const row = rowOf(task);
  const [map, x, y] = (row.q_pathing ?? '').split(',').map(Number);
  // It may have been done on the way.
  if (!left(person, task).length) yield 1;
  else if (row.q_mission_type === kind.kill) {
    yield* person.go(map, cellCenter(x), cellCenter(y));
    const isWanted = () => left(person, task);
    const ends = person.world.now + longest;
    yield* person.fight(
      ({ row: { q_id } }) => isWanted().some(([model]) => model === q_id),
      () => !isWanted().length || person.world.now > ends,
    );
  } else if (row.q_mission_type === kind.gather) {
    yield* person.go(map, cellCenter(x), cellCenter(y));
    for (let wait = 0; left(person, task).length && wait < 300; wait++) {
      const [[model]] = left(person, task);
      const plant = person.player.line!.npcs.find(({ npcModelId }) => npcModelId === model);
      if (plant && wait % 20 === 0) {
        yield* person.go(map, plant.x, plant.y);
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
    yield* delve(person, aimsOf(row)[0][0]);
  if (left(person, task).length || !isHeld(person, task)) return;
  const taker = takerOf(row);
  if (taker) yield* speakTo(person, taker);
  // Who asked for a favour takes it in as soon as he is spoken to.
  if (isHeld(person, task)) person.sendRequest(new ReqfinishTaskMessage({ taskId: task.taskId }));
  yield 2;
}

const errand = (name: string, type: number, isMeant = isCommon): Habit => ({
  name,
  every: 0,
  isDue: (person) => !!taskOf(person, type, isMeant),
  *do(person) {
    const task = taskOf(person, type, isMeant)!;
    yield* fulfil(person, task);
    // A favour that was too much for him can wait; the story can't.
    const wait = { [list.main]: again.later, [list.branch]: again.muchLater }[type] ?? again.soon;
    // Who has run through a gate behind his prey turns round.
    const isAstray = !person.player.line;
    if (isHeld(person, task) && !isAstray) person.diary.later.set(task.taskModelId, person.world.now + wait * 60_000);
  },
});

/** Who beckons. */
const wisher = ({ player }: Person) => Q_npc.GetList().find(({ q_id }) => availableNpcQuest(player, q_id))?.q_id;

export const story = errand('story', list.main);
/** Its watches pass by whatever else he does; rounds are made where they are kept. */
export const interlude = errand('interludes', list.branch, (model) => IsInterlude(model) && !IsWatch(model));
/** After those that are counted they are worth little more than the hunt itself. */
const isRound = (person: Person) => !rowOf(taskOf(person, list.daily)!).q_completions;
const daily = errand('errands', list.daily);
export const errands: readonly Habit[] = [
  { ...daily, isDue: (person) => daily.isDue!(person) && !isRound(person) },
  errand('bounties', list.bounty),
  errand('guild errands', list.guild),
];
export const rounds: Habit = { ...daily, name: 'rounds' };
/** Who beckons has a story to tell: one an evening is heard before all else that can wait. */
export const tale: Habit = {
  name: 'favours',
  isDue: (person) => wisher(person) !== undefined,
  *do(person) {
    yield* speakTo(person, wisher(person)!);
    const task = taskOf(person, list.branch);
    if (task) yield* fulfil(person, task);
  },
};
export const favours: readonly Habit[] = [
  errand('favours', list.branch),
  {
    name: 'favours',
    every: 0,
    isDue: (person) => wisher(person) !== undefined,
    *do(person) {
      yield* speakTo(person, wisher(person)!);
    },
  },
];
