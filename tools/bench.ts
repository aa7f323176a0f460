import { spawnSync } from 'node:child_process';
import { writeSync } from 'node:fs';
import { readdir } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { install } from './install.mjs';

export interface Result {
  name: string;
  /** The reference time (a limit, or another program's time) divided by the measured one: above 1, ours is faster. */
  ratio: number;
  goal: number;
}

const isOption = (word: string) => word.startsWith('--');
const [nameFilter = ''] = process.argv.slice(2).filter((word) => !isOption(word));
/** Only the results go to the standard output then. */
const isJson = process.argv.includes('--json');
/** In the process of a single benchmark, which writes its results to `resultsPipe`. */
const isOwnProcess = process.argv.includes('--own-process');
const resultsPipe = 3;
const files = (await readdir(new URL('bench/', import.meta.url))).filter((file) => file.endsWith('.bench.ts')).sort();
const exactFile = `${nameFilter}.bench.ts`;
const chosenFiles = files.includes(exactFile) ? [exactFile] : files.filter((file) => file.includes(nameFilter));
if (!chosenFiles.length) {
  console.error(`There is no benchmark "${nameFilter}".`);
  process.exit(1);
}
if (!isOwnProcess) install({ isForDevelopers: true });

/** Runs a benchmark in a process of its own, since what one leaves behind would slow down the next. */
function runInOwnProcess(file: string): Result[] {
  const name = file.slice(0, -'.bench.ts'.length);
  const options = [...process.argv.slice(2).filter(isOption), '--own-process'];
  const args = ['--import', 'tsx', fileURLToPath(import.meta.url), name, ...options];
  const { output, status } = spawnSync(process.execPath, args, {
    // Programs that the benchmark starts print to the same output as the benchmark.
    stdio: ['ignore', isJson ? process.stderr.fd : 'inherit', 'inherit', 'pipe'],
  });
  if (status === 0) return JSON.parse(String(output[resultsPipe]));
  console.error(`! ${name} has failed`);
  process.exitCode = 1;
  return [];
}

async function runBenchmark(file: string): Promise<Result[]> {
  const { default: bench } = await import(`./bench/${file}`);
  const results = (await bench()) as Result[];
  for (const { name, ratio, goal } of results)
    console.log(`${ratio >= goal ? ' ' : '!'} ${ratio.toFixed(2).padStart(7)}  goal ${goal.toFixed(2)}  ${name}`);
  return results;
}

const isSeparate = !isOwnProcess && (isJson || chosenFiles.length > 1);
const results = isSeparate ? chosenFiles.flatMap(runInOwnProcess) : await runBenchmark(chosenFiles[0]);
if (isOwnProcess) writeSync(resultsPipe, JSON.stringify(results));
if (isSeparate && isJson) process.stdout.write(`${JSON.stringify(results)}\n`, () => process.exit());
else process.exit();
