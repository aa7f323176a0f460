// All tests, on a machine that has nothing but Node. Arguments go to Vitest: `npm test -- host`.
import { install, run } from './install.mjs';

install();
const hasBrowser = run('tools/chromium.ts') === 0;
process.exit(hasBrowser ? run('node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)) : 1);
