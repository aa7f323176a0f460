// Runs all tests, also on a machine with nothing but Node. Arguments go to Vitest: `npm test -- host`.
import { install, run } from './install.mjs';

install({ isForDevelopers: true });
const hasBrowser = run('tools/chromium.ts') === 0;
// What the tests load is drawn before them, so that none waits for it, and no two processes draw the same.
const isReady = hasBrowser && run('tools/content.ts', '--tests') === 0;
process.exit(isReady ? run('node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)) : 1);
