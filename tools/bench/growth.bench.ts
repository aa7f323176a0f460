import { openGallery } from '../gallery/open.ts';

const maxFrameMs = 16;
const rounds = 6;
const openingsPerRound = 20;

/** Measures how fast the page of a growth line opens again: some 70 controls around an animated figure. */
export default async function bench() {
  const { ask, close } = await openGallery();
  await ask('show', 'growth/smallMount');
  const roundP95Ms: number[] = [];
  for (let i = 0; i < rounds; i++) {
    const { keptMs } = await ask('measureOpening', 'SampleLine', openingsPerRound);
    roundP95Ms.push([...keptMs].sort((a: number, b: number) => a - b)[Math.ceil(keptMs.length * 0.95) - 1]);
  }
  await close();
  // Other programs may be running: the quietest round counts.
  const p95Ms = Math.min(...roundP95Ms);
  return [{ name: `the page of a growth line reopens in ${maxFrameMs} ms (p95)`, ratio: maxFrameMs / p95Ms, goal: 1 }];
}
