import './month/clock.ts';
import { parseArgs } from 'node:util';
import { settle } from '../world/modules/residents.ts';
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
 *     npm run month -- --who=1       one of them alone
 *     npm run month -- --of=强化石   and who has brought what is called so
 */
const { values } = parseArgs({
  options: {
    days: { type: 'string', default: '30' },
    who: { type: 'string' },
    of: { type: 'string', multiple: true, default: [] },
  },
});

const [minute, day] = [60_000, 86_400_000];
const beat = 100;

/** When each of them comes home, in minutes after midnight. */
const people = [
  { diary: new Diary('半个时辰', 30), job: 1, comes: 21 * 60 + 45 },
  { diary: new Diary('一个晚上', 120), job: 2, comes: 20 * 60 + 10 },
  { diary: new Diary('花得起的', 120, true), job: 1, comes: 20 * 60 + 10 },
].filter((_, i) => !values.who || i + 1 === Number(values.who));

interface Visit {
  person: Person;
  act: Act;
  wakes: number;
  ends: number;
}

const server = gameServer();
const { world } = server;
settle(server.ground);

/** Everybody lives in the same hours, each at his own pace. */
function spend(midnight: number): void {
  const due = [...people].sort((a, b) => a.comes - b.comes);
  let visits: Visit[] = [];
  while (visits.length || due.length) {
    while (due.length && world.date >= midnight + due[0].comes * minute) {
      const { diary, job } = due.shift()!;
      const person = new Person(server.ground, diary, job);
      visits.push({ person, act: live(person), wakes: world.now, ends: world.now + diary.minutes * minute });
    }
    for (const visit of visits)
      while (visit.wakes <= world.now) visit.wakes = world.now + (visit.act.next().value ?? 0) * 1000;
    for (const { person } of visits.filter(({ ends }) => ends <= world.now)) {
      person.diary.turn();
      person.leave();
    }
    visits = visits.filter(({ ends }) => ends > world.now);
    const arrival = due.length ? midnight + due[0].comes * minute - world.date : Number.POSITIVE_INFINITY;
    const next = Math.min(arrival, ...visits.map(({ wakes }) => wakes - world.now));
    if (next < Number.POSITIVE_INFINITY) world.skip(Math.max(beat, next));
  }
}

for (let i = 0; i < Number(values.days); i++) {
  const midnight = new Date(world.date).setHours(0, 0, 0, 0);
  spend(midnight);
  world.skip(midnight + day - world.date);
  console.log(`day ${i + 1}: levels ${people.map(({ diary }) => diary.pages.at(-1)!.level).join(', ')}`);
}
process.exit(
  report(
    people.map(({ diary }) => diary),
    values.of,
  )
    ? 0
    : 1,
);
