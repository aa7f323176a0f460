// All tests, on a machine that has nothing but Node. Arguments go to Vitest: `npm test -- host`.
import { install, run } from './install.mjs';

install();
const hasBrowser = run('tools/chromium.ts') === 0;
// What everybody who plays needs is drawn once, and not while the tests wait for it; the rest is when it's asked for.
const isReady = hasBrowser && run('tools/content.ts', '--opening') === 0;
process.exit(isReady ? run('node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)) : 1);
