/** A Monday. Time passes only when somebody lives, and chance falls the same way each time. */
const start = new Date(2026, 0, 5).getTime();
Date.now = () => start;
performance.now = () => 0;

let seed = 1;

/** Has chance fall otherwise: what is true of a month must be true with other luck, too. */
export function shuffle(luck: number): void {
  seed = luck;
}

Math.random = () => {
  seed = (seed * 48_271) % 2_147_483_647;
  return seed / 2_147_483_647;
};
