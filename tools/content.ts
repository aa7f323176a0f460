import { buildAll } from '../world/content/content.ts';

/** Makes all of the game's content; what hasn't changed is taken from before. */
const start = Date.now();
const faults = await buildAll((done, all) => process.stdout.isTTY && process.stdout.write(`\r${done} of ${all}`));
for (const { message } of faults) console.error(`\n${message}`);
if (!faults.length) console.log(`\ncontent is ready after ${((Date.now() - start) / 1000).toFixed(1)} s`);
process.exit(faults.length ? 1 : 0);
