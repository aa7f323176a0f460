import { openGallery } from '../gallery/open.ts';

const limit = 16;
const rounds = 60;

/** A growth line's page: some seventy controls around a look that breathes. */
export default async function bench() {
  const { ask, close } = await openGallery();
  await ask('show', 'growth/smallMount');
  const { kept } = await ask('times', 'SampleLine', rounds);
  await close();
  const slowest = [...kept].sort((a: number, b: number) => a - b)[Math.ceil(kept.length * 0.95) - 1];
  return [{ name: `a kept page of a growth line opens in ${limit} ms (p95)`, ratio: limit / slowest, goal: 1 }];
}
