import { openGallery } from '../gallery/open.ts';

const keptLimit = 16;
const firstLimit = 50;
const screens = ['SampleBag'];

/** The milliseconds that nine of ten, or nineteen of twenty, stay below. */
const quantile = (list: number[], share: number) => [...list].sort((a, b) => a - b)[Math.ceil(list.length * share) - 1];

export default async function bench() {
  const { ask, close } = await openGallery();
  await ask('show', 'sample/bag');
  const firsts: number[] = [];
  const kept: number[] = [];
  for (let i = 0; i < 10; i++)
    for (const screen of screens) {
      const times = await ask('times', screen, 10);
      firsts.push(times.first);
      kept.push(...times.kept);
    }
  await close();
  return [
    { name: `a kept screen opens in ${keptLimit} ms (p95)`, ratio: keptLimit / quantile(kept, 0.95), goal: 1 },
    { name: `a new screen opens in ${firstLimit} ms (p95)`, ratio: firstLimit / quantile(firsts, 0.95), goal: 1 },
  ];
}
