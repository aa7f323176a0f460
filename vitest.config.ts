import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';
import { patience } from './test/patience.ts';
import { writePanels } from './tools/panels.ts';

writePanels();

export default defineConfig({
  // In one file it is read three times as fast.
  resolve: { alias: [{ find: /^pixi\.js$/, replacement: resolve('node_modules/pixi.js/dist/pixi.mjs') }] },
  test: {
    include: ['{src,host,world,tools,test}/**/*.test.ts'],
    environment: 'node',
    setupFiles: ['test/navigator.ts'],
    // Tests wait for states, and a busy machine comes to them late: these only end what would never end.
    testTimeout: 900_000,
    hookTimeout: 900_000,
    expect: { poll: { timeout: patience } },
  },
});
