import { openGallery } from '../gallery/open.ts';

const maxUpdateMs = 1;

/** Page script that measures the milliseconds to update ten lines of the quest tracker. */
const updateScript = `(() => {
  const rounds = 200;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) sampleTracker.SetProgress(i % 8);
  return (performance.now() - start) / rounds;
})()`;

export default async function bench() {
  const { page, ask, close } = await openGallery();
  await ask('show', 'task/tracker');
  await page.evaluate(updateScript);
  const updateMs: number = await page.evaluate(updateScript);
  await close();
  return [
    { name: `a quest tracker with ten quests updates in ${maxUpdateMs} ms`, ratio: maxUpdateMs / updateMs, goal: 1 },
  ];
}
