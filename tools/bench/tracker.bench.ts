import { openGallery } from '../gallery/open.ts';

const maxUpdateMs = 1;

/** Milliseconds to update ten lines of the quest tracker. */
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
  return [{ name: `a tracker of ten tasks changes in ${maxUpdateMs} ms`, ratio: maxUpdateMs / time, goal: 1 }];
}
