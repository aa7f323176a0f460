import { readdir } from 'node:fs/promises';

export interface Result {
  name: string;
  /** The other's time over ours: above 1, ours is the faster. */
  ratio: number;
  goal: number;
}

const [wanted = ''] = process.argv.slice(2).filter((word) => !word.startsWith('--'));
const isJson = process.argv.includes('--json');
const results: Result[] = [];

const files = (await readdir(new URL('bench/', import.meta.url))).filter((file) => file.endsWith('.bench.ts')).sort();
const named = `${wanted}.bench.ts`;
for (const file of files.includes(named) ? [named] : files.filter((file) => file.includes(wanted))) {
  const { default: bench } = await import(`./bench/${file}`);
  for (const result of (await bench()) as Result[]) {
    results.push(result);
    const { name, ratio, goal } = result;
    if (!isJson)
      console.log(`${ratio >= goal ? ' ' : '!'} ${ratio.toFixed(2).padStart(7)}  goal ${goal.toFixed(2)}  ${name}`);
  }
}
if (isJson) console.log(JSON.stringify(results));
process.exit();
