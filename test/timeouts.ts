import { availableParallelism, loadavg } from 'node:os';

/** The factor by which everything takes longer now than on an idle machine. */
const slowdown = Math.max(1, loadavg()[0] / availableParallelism());

/** Milliseconds after which a state that a test waits for will never come. */
export const maxWaitMs = 90_000 * slowdown;

/** Milliseconds after which a test or a hook hangs. The few that take longer by nature name a timeout of their own. */
export const maxTestMs = 110_000 * slowdown;
