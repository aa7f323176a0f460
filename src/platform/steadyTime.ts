/** Shorter differences are ignored, since correcting them would make the time jump. */
const minSleepMs = 3000;

let sleptMs = 0;

/**
 * Milliseconds since 1970. They never go back, even if the machine's clock does, and time that it has slept counts. If
 * the clock is set ahead and back they stay ahead, which does no harm: only differences are used.
 */
export function steadyTime(): number {
  const awake = performance.timeOrigin + performance.now();
  const missed = Date.now() - awake - sleptMs;
  if (missed > minSleepMs) sleptMs += missed;
  return awake + sleptMs;
}
