import { rng, seededRandom } from '../../world/ground/rng.ts';

/** A Monday. Time passes only when somebody lives, and random numbers are the same for the same seed. */
const start = new Date(2026, 0, 5).getTime();
Date.now = () => start;
performance.now = () => 0;

/** A month must turn out well with any random numbers. */
export function seed(value: number): void {
  rng.random = seededRandom(value);
}

seed(1);
