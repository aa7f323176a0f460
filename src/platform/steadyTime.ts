/** In milliseconds: less than this isn't worth a step in everybody's time. */
const nap = 3000;

let slept = 0;

/** Milliseconds since 1970. They never step back, whatever is done to the machine's clock, and what the machine has slept counts. */
export function steadyTime(): number {
  const awake = performance.timeOrigin + performance.now();
  const missed = Date.now() - awake - slept;
  if (missed > nap) slept += missed;
  return awake + slept;
}
