// Runs all tests, also on a machine with nothing but Node. Arguments go to Vitest: `npm test -- host`.
import { install, run } from './install.mjs';

install();
const hasBrowser = run('tools/chromium.ts') === 0;
// Content that every player needs is drawn before the tests, so that none waits for it; the rest is drawn on demand.
const isReady = hasBrowser && run('tools/content.ts', '--opening') === 0;
process.exit(isReady ? run('node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)) : 1);
