import { Q_scene_monster_area, Q_target } from '../../src/game/data/bean/npcs.ts';
import { cellCenter } from '../../world/ground/maps.ts';
import type { Habit } from './habits.ts';
import type { Act, Person } from './person.ts';

const minute = 60_000;
/** For a find that he lacks; nobody likes to do nothing else for longer. */
const enough = 13;

/** The beasts of his level, for what they leave. */
function* hunt(person: Person): Act {
  const [[model]]: [number][] = JSON.parse((Q_target.Get(person.level) ?? Q_target.GetList().at(-1)!).q_monsterid!);
  const area = Q_scene_monster_area.GetList().find(({ q_monster_model }) => q_monster_model === model)!;
  yield* person.go(area.q_mapid, cellCenter(area.q_center_x), cellCenter(area.q_center_y));
  const ends = person.world.now + minute;
  yield* person.fight(
    ({ row }) => row.q_id === model,
    () => person.world.now >= ends,
  );
}

export const hunting: Habit = {
  name: 'hunting',
  every: 0,
  isDue: ({ diary }) => diary.manner === 'led' || diary.minutesOf('hunting') < enough,
  do: hunt,
};

export const idling: Habit = {
  name: 'nothing',
  every: 0,
  *do() {
    yield 60;
  },
};
