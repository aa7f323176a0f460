import { defineConfig } from 'vitest/config';
import { writePanels } from './tools/panels.ts';

writePanels();

export default defineConfig({
  test: {
    include: ['{src,host,world,tools,test}/**/*.test.ts'],
    environment: 'node',
    setupFiles: ['test/navigator.ts'],
    testTimeout: 120_000,
    hookTimeout: 300_000,
    // Tests wait for states; a busy machine comes to them later.
    expect: { poll: { timeout: 60_000 } },
  },
});
