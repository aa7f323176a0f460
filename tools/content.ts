import { buildAll } from '../world/content/content.ts';

/** Makes all of the game's content; what hasn't changed is taken from before. */
const start = Date.now();
await buildAll((done, all) => process.stdout.isTTY && process.stdout.write(`\r${done} of ${all}`));
console.log(`\ncontent is ready after ${((Date.now() - start) / 1000).toFixed(1)} s`);
process.exit();
