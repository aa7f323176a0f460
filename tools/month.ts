import { randomInt } from 'node:crypto';
import { parseArgs } from 'node:util';
import { seedRandom } from './month/clock.ts';
import { measurePurchases } from './month/counter.ts';
import { days } from './month/days.ts';
import { Diary } from './month/diary.ts';
import { report } from './month/report.ts';

/**
 * Lets four players play for thirty days, by requests alone and for different times a day:
 *
 *     npm run month                  levels, combat power and gold by day, and where they came from
 *     npm run month -- --days=3      only the first days
 *     npm run month -- --who=1       only the first player
 *     npm run month -- --of=强化石   also the sources of items with this name
 *     npm run month -- --seed=7      with the random numbers of this seed; without it they differ each time
 */
const { values } = parseArgs({
  options: {
    days: { type: 'string', default: '30' },
    who: { type: 'string' },
    seed: { type: 'string', default: String(randomInt(1, 1_000_000)) },
    of: { type: 'string', multiple: true, default: [] },
  },
});

seedRandom(Number(values.seed));
const args = process.argv.slice(2);
if (!args.some((arg) => arg.startsWith('--seed'))) args.push(`--seed=${values.seed}`);
// Prints the options after an error, too, so that the month can be repeated. With other players it would be another.
process.on('exit', (code) => code && console.log(`The same month again: npm run month -- ${args.join(' ')}`));

const players = [
  { diary: new Diary('半个时辰', 30), job: 1, loginMinute: 21 * 60 + 45 },
  { diary: new Diary('一个晚上', 120), job: 2, loginMinute: 20 * 60 + 10 },
  { diary: new Diary('花得起的', 120, 'paying'), job: 1, loginMinute: 20 * 60 + 10 },
  { diary: new Diary('照单办的', 120, 'guided'), job: 2, loginMinute: 20 * 60 + 10 },
].filter((_, i) => !values.who || i + 1 === Number(values.who));
if (!players.length) throw new Error(`There is no player ${values.who}.`);
const diaries = players.map(({ diary }) => diary);

const month = days(players);
for (let day = 1; day <= Number(values.days); day++) {
  const server = month.next().value;
  console.log(`day ${day}: levels ${diaries.map(({ pages }) => pages.at(-1)!.level).join(', ')}`);
  if (day === Number(values.days))
    for (const diary of diaries) if (diary.manner !== 'guided') diary.purchases = measurePurchases(server, diary);
}
process.exit(report(diaries, values.of) ? 0 : 1);
