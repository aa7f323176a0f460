import { catalogue, firstMinutesJobs } from '../world/content/catalogue.ts';
import { buildContent } from '../world/content/content.ts';

/**
 * Makes all content of the game, or with --opening what a new player needs. Files whose sources haven't changed are
 * kept.
 */
const start = Date.now();
const jobs = process.argv.includes('--opening') ? firstMinutesJobs : catalogue;
const faults = await buildContent(
  jobs,
  (done) => process.stdout.isTTY && process.stdout.write(`\r${done} of ${jobs.length}`),
);
for (const { message } of faults) console.error(`\n${message}`);
if (!faults.length) console.log(`\ncontent is ready after ${((Date.now() - start) / 1000).toFixed(1)} s`);
process.exit(faults.length ? 1 : 0);
