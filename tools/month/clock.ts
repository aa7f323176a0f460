import { rng, seededRandom } from '../../world/ground/rng.ts';

/**
 * The month begins on this Monday. Time passes only when the players act, and a seed gives the same random numbers each
 * time.
 */
const start = new Date(2026, 0, 5).getTime();
Date.now = () => start;
performance.now = () => 0;

/** Sets the seed of all random numbers. The month has to be in bounds with any seed. */
export function seedRandom(value: number): void {
  rng.random = seededRandom(value);
}

seedRandom(1);
