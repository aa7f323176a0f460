import { Q_scene_monster_area, Q_target } from '../../src/game/data/bean/npcs.ts';
import { cellCenter } from '../../world/ground/maps.ts';
import type { Habit } from './habits.ts';
import type { Act, SimulatedPlayer } from './simulatedPlayer.ts';

const minute = 60_000;
/** Maximum minutes of hunting a day, since more would be tedious. Guided players have no limit. */
const maxHuntingMinutes = 13;

/** Hunts the monsters for the player's level. */
function* hunt(person: SimulatedPlayer): Act {
  const [[model]]: [number][] = JSON.parse((Q_target.Get(person.level) ?? Q_target.GetList().at(-1)!).q_monsterid!);
  const area = Q_scene_monster_area.GetList().find(({ q_monster_model }) => q_monster_model === model)!;
  yield* person.goTo(area.q_mapid, cellCenter(area.q_center_x), cellCenter(area.q_center_y));
  const ends = person.world.now + minute;
  yield* person.fight(
    ({ row }) => row.q_id === model,
    () => person.world.now >= ends,
  );
}

export const hunting: Habit = {
  name: 'hunting',
  every: 0,
  isDue: ({ diary }) => diary.manner === 'guided' || diary.minutesOf('hunting') < maxHuntingMinutes,
  do: hunt,
};

export const idling: Habit = {
  name: 'idle',
  every: 0,
  *do() {
    yield 60;
  },
};
