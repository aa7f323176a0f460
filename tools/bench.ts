import { spawnSync } from 'node:child_process';
import { readdir } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';

export interface Result {
  name: string;
  /** The reference time (a limit, or another program's time) divided by the measured one: above 1, ours is faster. */
  ratio: number;
  goal: number;
}

const isOption = (word: string) => word.startsWith('--');
const [nameFilter = ''] = process.argv.slice(2).filter((word) => !isOption(word));
const isJson = process.argv.includes('--json');
// With --json only the results go to the standard output, and the benchmarks' own lines to the error output.
if (isJson) console.log = console.info = console.error;
const files = (await readdir(new URL('bench/', import.meta.url))).filter((file) => file.endsWith('.bench.ts')).sort();
const exactFile = `${nameFilter}.bench.ts`;
const chosenFiles = files.includes(exactFile) ? [exactFile] : files.filter((file) => file.includes(nameFilter));

/** Runs a benchmark in a process of its own, since what one leaves behind would slow down the next. */
function runInOwnProcess(file: string): Result[] {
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

async function runBenchmark(file: string): Promise<Result[]> {
  const { default: bench } = await import(`./bench/${file}`);
  const results = (await bench()) as Result[];
  for (const { name, ratio, goal } of results)
    if (!isJson)
      console.log(`${ratio >= goal ? ' ' : '!'} ${ratio.toFixed(2).padStart(7)}  goal ${goal.toFixed(2)}  ${name}`);
  return results;
}

const results = chosenFiles.length === 1 ? await runBenchmark(chosenFiles[0]) : chosenFiles.flatMap(runInOwnProcess);
if (isJson) process.stdout.write(`${JSON.stringify(results)}\n`, () => process.exit());
else process.exit();
