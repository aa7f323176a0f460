/**
 * The server's random numbers. The client draws from `Math.random`: where tests run both in one process, a particle more
 * on the screen must not change the outcome of a fight.
 */
export const rng = { random: (): number => Math.random() };

/** Random numbers that are the same for the same seed. */
export function seededRandom(seed: number): () => number {
  return () => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed / 2_147_483_647;
  };
}
