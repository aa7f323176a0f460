import { openGallery } from '../gallery/open.ts';

/** Maximum milliseconds for a step of a fast scroll, and for an update of the activity bar. */
const maxStepMs = 0.15;
const maxBarUpdateMs = 4;

/** Scrolls a list of activities in small steps. Every twelfth step fills a new row of five cells. */
const scrollScript = `(() => {
  const { _list: list } = sampleActivityPage;
  const steps = 3000;
  const start = performance.now();
  for (let i = 0; i < steps; i++) list.ScrollTo(0, i * 4.5);
  return (performance.now() - start) / steps;
})()`;

const updateBarScript = `(() => {
  const rounds = 100;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) showManyActivities();
  return (performance.now() - start) / rounds;
})()`;

export default async function bench() {
  const { page, ask, close } = await openGallery();
  const measureMs = async (entry: string, script: string): Promise<number> => {
    await ask('show', entry);
    await page.evaluate(script);
    return page.evaluate(script);
  };
  const stepMs = await measureMs('activities/many', scrollScript);
  const barUpdateMs = await measureMs('cues/groups', updateBarScript);
  await close();
  return [
    { name: `a scroll step in a list of 100 activities in ${maxStepMs} ms`, ratio: maxStepMs / stepMs, goal: 1 },
    {
      name: `the activity bar with 150 activities in 12 groups updates in ${maxBarUpdateMs} ms`,
      ratio: maxBarUpdateMs / barUpdateMs,
      goal: 1,
    },
  ];
}
