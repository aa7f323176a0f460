// All tests, on a machine that has nothing but Node. Arguments go to Vitest: `npm test -- host`.
import { install, run } from './install.mjs';

install();
const hasBrowser = run('tools/chromium.ts') === 0;
// What is still being drawn while a test plays would cost it its patience.
const isReady = hasBrowser && run('tools/content.ts') === 0;
process.exit(isReady ? run('node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)) : 1);
