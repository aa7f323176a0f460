import { openGallery } from '../gallery/open.ts';

const limit = 16;
const [rounds, openings] = [6, 20];

/** A growth line's page: some seventy controls around a look that breathes. */
export default async function bench() {
  const { ask, close } = await openGallery();
  await ask('show', 'growth/smallMount');
  const slowestOf: number[] = [];
  for (let i = 0; i < rounds; i++) {
    const { kept } = await ask('times', 'SampleLine', openings);
    slowestOf.push([...kept].sort((a: number, b: number) => a - b)[Math.ceil(kept.length * 0.95) - 1]);
  }
  await close();
  // Others may be at work on the machine: the quietest round counts.
  const slowest = Math.min(...slowestOf);
  return [{ name: `a kept page of a growth line opens in ${limit} ms (p95)`, ratio: limit / slowest, goal: 1 }];
}
