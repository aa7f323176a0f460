import { openGallery } from '../gallery/open.ts';

const maxFrameMs = 16;
const rounds = 6;
const openings = 20;

/** The page of a growth line, with some seventy controls around an animated figure. */
export default async function bench() {
  const { ask, close } = await openGallery();
  await ask('show', 'growth/smallMount');
  const slowestOf: number[] = [];
  for (let i = 0; i < rounds; i++) {
    const { kept } = await ask('times', 'SampleLine', openings);
    slowestOf.push([...kept].sort((a: number, b: number) => a - b)[Math.ceil(kept.length * 0.95) - 1]);
  }
  await close();
  // Other programs may be running: the quietest round counts.
  const slowest = Math.min(...slowestOf);
  return [
    { name: `a kept page of a growth line opens in ${maxFrameMs} ms (p95)`, ratio: maxFrameMs / slowest, goal: 1 },
  ];
}
