import { readFileSync, writeFileSync } from 'node:fs';
import { catalogue } from '../world/content/catalogue.ts';
import { buildContent, contentVersions } from '../world/content/content.ts';

/**
 * Makes all content of the game, or with --tests what the tests load. Files whose sources haven't changed are kept.
 *
 * --note writes the list of what the tests load: all content that is made. Before it, run all tests in a fresh checkout
 * by `npx vitest run`, since `npm test` makes what is on the old list. The list need not be complete: other content is
 * drawn on demand.
 */
const start = Date.now();
const listUrl = new URL('./testContent.txt', import.meta.url);

if (process.argv.includes('--note')) {
  const madeFiles = Object.entries(contentVersions()).filter(([, { size }]) => size);
  // Files with the same mark are made together, so one of their paths is enough.
  const pathByMark = new Map(madeFiles.map(([path, { mark }]) => [mark, path]));
  writeFileSync(listUrl, `${[...pathByMark.values()].sort().join('\n')}\n`);
  process.exit();
}

const testPaths = new Set(readFileSync(listUrl, 'utf8').split('\n'));
const jobs = process.argv.includes('--tests')
  ? catalogue.filter(({ files }) => Object.keys(files).some((path) => testPaths.has(path)))
  : catalogue;
const faults = await buildContent(
  jobs,
  (done) => process.stdout.isTTY && process.stdout.write(`\r${done} of ${jobs.length}`),
);
for (const { message } of faults) console.error(`\n${message}`);
if (!faults.length) console.log(`\ncontent is ready after ${((Date.now() - start) / 1000).toFixed(1)} s`);
process.exit(faults.length ? 1 : 0);
