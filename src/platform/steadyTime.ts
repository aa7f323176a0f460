/** Shorter differences are ignored, since correcting them would make the time jump. */
const minSleepMs = 3000;

let sleptMs = 0;

/**
 * Milliseconds since 1970. They never go back, even if the machine's clock does, and time that it has slept counts. If
 * the clock is set ahead and back they stay ahead, which does no harm: only differences are used.
 */
export function steadyTime(): number {
  const awakeMs = performance.timeOrigin + performance.now();
  const missedMs = Date.now() - awakeMs - sleptMs;
  if (missedMs > minSleepMs) sleptMs += missedMs;
  return awakeMs + sleptMs;
}
