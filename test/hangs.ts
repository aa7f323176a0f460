import { Worker } from 'node:worker_threads';
import { beforeAll, beforeEach, expect } from 'vitest';
import { maxTestMs } from './timeouts.ts';

/**
 * Vitest ends a test that waits for too long before this time is over. It can't end an endless loop, or a file that
 * never finishes loading.
 */
const graceMs = 5000;
const thread = new Worker(new URL('./hangThread.mjs', import.meta.url));
thread.unref();

const watch = (name: string, limitMs: number) => thread.postMessage({ name, limitMs: limitMs + graceMs });
const endWatch = () => thread.postMessage(null);

watch(`loading ${expect.getState().testPath}`, maxTestMs);
beforeAll(endWatch);
beforeEach(({ task }) => {
  watch(`${task.file.name} > ${task.name}`, task.timeout);
  return endWatch;
});
