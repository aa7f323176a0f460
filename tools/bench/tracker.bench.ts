import { openGallery } from '../gallery/open.ts';

const limit = 1;

/** Milliseconds until ten lines tell how far each of their tasks has come. */
const count = `(() => {
  const rounds = 200;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) sampleTracker.Count(i % 8);
  return (performance.now() - start) / rounds;
})()`;

export default async function bench() {
  const { page, ask, close } = await openGallery();
  await ask('show', 'task/tracker');
  await page.evaluate(count);
  const time: number = await page.evaluate(count);
  await close();
  return [{ name: `a tracker of ten tasks changes in ${limit} ms`, ratio: limit / time, goal: 1 }];
}
