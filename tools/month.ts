import './month/clock.ts';
import { parseArgs } from 'node:util';
import { gameServer } from '../world/server/servers.ts';
import { Diary } from './month/diary.ts';
import { live } from './month/habits.ts';
import { type Act, Person } from './month/person.ts';
import { report } from './month/report.ts';

/**
 * Three people live thirty days in this world, by requests alone, each as long a day as he has time:
 *
 *     npm run month                  their levels, strength and money by day, and what has brought them
 *     npm run month -- --days=3      the first days only
 */
const { values } = parseArgs({ options: { days: { type: 'string', default: '30' } } });

const hour = 3_600_000;
/** When they come home, after midnight. */
const evening = 20 * hour;
const beat = 100;

const people = [{ name: '半个时辰', job: 1, minutes: 30 }];

interface Visit {
  person: Person;
  act: Act;
  wakes: number;
  ends: number;
}

const server = gameServer();
const { world } = server;
const diaries = people.map(({ name }) => new Diary(name));

function come(at: number): Visit {
  const { job, minutes } = people[at];
  const person = new Person(server.ground, diaries[at], job);
  return { person, act: live(person), wakes: world.now, ends: world.now + minutes * 60_000 };
}

function spend(visits: Visit[]): void {
  while (visits.length) {
    for (const visit of visits)
      while (visit.wakes <= world.now) visit.wakes = world.now + (visit.act.next().value ?? 0) * 1000;
    for (const { person } of visits.filter(({ ends }) => ends <= world.now)) {
      person.diary.turn();
      person.leave();
    }
    visits = visits.filter(({ ends }) => ends > world.now);
    const next = Math.min(...visits.map(({ wakes }) => wakes)) - world.now;
    if (visits.length) world.skip(Math.max(beat, next));
  }
}

const midnight = () => new Date(world.date).setHours(0, 0, 0, 0);
for (let day = 0; day < Number(values.days); day++) {
  world.skip(midnight() + evening - world.date);
  spend(people.map((_, at) => come(at)));
  world.skip(midnight() + 24 * hour - world.date);
}
report(diaries);
process.exit();
