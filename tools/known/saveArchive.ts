import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { deflateSync } from 'node:zlib';
import { open } from 'lmdb';
import { initialStates } from '../../world/ground/kept.ts';
import '../month/clock.ts';
import { days } from '../month/days.ts';
import { Diary } from '../month/diary.ts';
import { type Archive, whatPlayersSee } from './archive.ts';

/**
 * `npm run known -- --world` saves a world in which two players have lived eight evenings, for `test/oldWorld.test.ts`.
 * It takes some three minutes.
 */

const evenings = 8;
const people = [
  { diary: new Diary('一个晚上', 120), job: 2, loginMinute: 20 * 60 },
  { diary: new Diary('花得起的', 120, 'paying'), job: 1, loginMinute: 20 * 60 },
];

const folder = mkdtempSync(join(tmpdir(), 'archive-'));
const life = days(people, folder);
let server = life.next().value;
for (let day = 1; day < evenings; day++) server = life.next().value;
const { world } = server;

const account = await world.roles.logIn('旧友', 'secret');
world.roles.createRole(account!, '旧友', 1);

const roles = people.map(({ diary }) => diary.role!);
// Adds the states of features that the two players haven't used: other players have them saved.
for (const [key, initial] of initialStates) {
  if (key.startsWith('role/')) for (const role of roles) role.state(key.slice('role/'.length), () => initial(role));
  else if (!key.endsWith('/')) world.store.getOrCreate(key, () => initial(roles[0]));
}
const seen = Object.fromEntries(roles.map((role) => [role.name, whatPlayersSee(role)]));
const { date } = world;
await server.close();

const database = open<string, string>({ path: join(folder, 'world.mdb'), encoding: 'string' });
const entries = [...database.getRange()].map(({ key, value }): [string, string] => [key, value]);
await database.close();
rmSync(folder, { recursive: true });

const archive: Archive = { date, entries, seen };
const saved = readdirSync(new URL('.', import.meta.url)).filter((name) => name.startsWith('world-'));
const name = `world-${saved.length + 1}.bin`;
writeFileSync(new URL(name, import.meta.url), deflateSync(JSON.stringify(archive), { level: 9 }));
console.log(`tools/known/${name} has ${entries.length} entries.`);
process.exit(0);
