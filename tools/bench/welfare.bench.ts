import { openGallery } from '../gallery/open.ts';

/**
 * Milliseconds for the sign-in calendar of thirty days, opened again and for the first time, and for a row of the
 * monthly plan.
 */
const maxKeptOpenMs = 16;
const maxFirstOpenMs = 50;
const maxRowMs = 0.05;

/** All thirty-one rows are filled again whenever one was claimed. */
const fillScript = `(() => {
  const rounds = 300;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) sampleMonthPage.Update();
  return (performance.now() - start) / rounds / 31;
})()`;

/** The value below which nineteen of twenty measurements lie. */
const p95Of = (times: number[]) => times.toSorted((a, b) => a - b)[Math.ceil(times.length * 0.95) - 1];

export default async function bench() {
  const { page, ask, close } = await openGallery();
  await ask('show', 'welfare/signIn');
  const firstOpenMs: number[] = [];
  const keptOpenMs: number[] = [];
  for (let i = 0; i < 10; i++) {
    const times = await ask('measureOpening', 'QiandaoMainExt', 10);
    firstOpenMs.push(times.firstMs);
    keptOpenMs.push(...times.keptMs);
  }
  await ask('show', 'treasury/month');
  await page.evaluate(fillScript);
  const rowMs: number = await page.evaluate(fillScript);
  await close();
  return [
    {
      name: `the almanac, kept, opens in ${maxKeptOpenMs} ms (p95)`,
      ratio: maxKeptOpenMs / p95Of(keptOpenMs),
      goal: 1,
    },
    {
      name: `the almanac, new, opens in ${maxFirstOpenMs} ms (p95)`,
      ratio: maxFirstOpenMs / p95Of(firstOpenMs),
      goal: 1,
    },
    { name: `a row of the month's card is filled in ${maxRowMs} ms`, ratio: maxRowMs / rowMs, goal: 1 },
  ];
}
