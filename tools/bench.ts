import { spawnSync } from 'node:child_process';
import { readdir } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';

export interface Result {
  name: string;
  /** The other program's time divided by ours: above 1, ours is faster. */
  ratio: number;
  goal: number;
}

const isOption = (word: string) => word.startsWith('--');
const [wanted = ''] = process.argv.slice(2).filter((word) => !isOption(word));
const isJson = process.argv.includes('--json');
// With --json only the results go to the standard output, and the benchmarks' own lines to the error output.
if (isJson) console.log = console.info = console.error;
const files = (await readdir(new URL('bench/', import.meta.url))).filter((file) => file.endsWith('.bench.ts')).sort();
const named = `${wanted}.bench.ts`;
const chosen = files.includes(named) ? [named] : files.filter((file) => file.includes(wanted));

/** Runs a benchmark in a process of its own, since what one leaves behind would slow down the next. */
function runAlone(file: string): Result[] {
  const name = file.slice(0, -'.bench.ts'.length);
  const args = ['--import', 'tsx', fileURLToPath(import.meta.url), name, ...process.argv.slice(2).filter(isOption)];
  const { stdout, status } = spawnSync(process.execPath, args, {
    stdio: ['ignore', isJson ? 'pipe' : 'inherit', 'inherit'],
  });
  if (status === 0) return isJson ? JSON.parse(String(stdout)) : [];
  console.error(`! ${name} has failed`);
  process.exitCode = 1;
  return [];
}

async function run(file: string): Promise<Result[]> {
  const { default: bench } = await import(`./bench/${file}`);
  const results = (await bench()) as Result[];
  for (const { name, ratio, goal } of results)
    if (!isJson)
      console.log(`${ratio >= goal ? ' ' : '!'} ${ratio.toFixed(2).padStart(7)}  goal ${goal.toFixed(2)}  ${name}`);
  return results;
}

const results = chosen.length === 1 ? await run(chosen[0]) : chosen.flatMap(runAlone);
if (isJson) process.stdout.write(`${JSON.stringify(results)}\n`, () => process.exit());
else process.exit();
