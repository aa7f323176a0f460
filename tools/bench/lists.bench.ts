import { openGallery } from '../gallery/open.ts';

const maxStepMs = 0.05;

/**
 * Page script that measures the milliseconds for each step of a fast scroll through rows with a cell, a text and a
 * button each.
 */
const scrollScript = `(() => {
  const { table } = sampleTable;
  const steps = 3000;
  const start = performance.now();
  for (let i = 0; i < steps; i++) table.ScrollTo(0, i * 13);
  return (performance.now() - start) / steps;
})()`;

export default async function bench() {
  const { page, ask, close } = await openGallery();
  await ask('show', 'controls/table');
  await page.evaluate(scrollScript);
  const stepMs: number = await page.evaluate(scrollScript);
  await close();
  return [{ name: `a scroll step in a list of 500 rows in ${maxStepMs} ms`, ratio: maxStepMs / stepMs, goal: 1 }];
}
