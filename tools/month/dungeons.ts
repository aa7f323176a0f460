import { ReqZoneEnterToGameMessage, ReqZoneOutToGameMessage } from '../../src/game/module/zone/zoneMessages.ts';
import type { Act, Person } from './person.ts';

/** Seconds. */
const closing = 3;

const runOf = ({ world, role }: Person) => world.runs.of(role);

/** Fights for as long as the run that he is in goes on. */
export function* battle(person: Person): Act {
  yield* person.fight(
    () => true,
    () => runOf(person)?.state !== 'open',
  );
  yield closing;
}

export function* leave(person: Person): Act {
  person.ask(new ReqZoneOutToGameMessage());
  yield* person.land();
}

/** Through a dungeon for one, and out again. */
export function* delve(person: Person, zoneModelid: number): Act {
  yield* person.rise();
  person.ask(new ReqZoneEnterToGameMessage({ zoneModelid }));
  yield* person.land();
  if (!runOf(person)) return;
  yield* battle(person);
  yield* leave(person);
}
