import { openGallery } from '../gallery/open.ts';

/**
 * Maximum milliseconds for opening the sign-in calendar again and for the first time, and for filling a row of the
 * monthly plan.
 */
const maxKeptOpenMs = 16;
const maxFirstOpenMs = 50;
const maxRowMs = 0.05;

/** Fills the 31 rows of the monthly plan, as after each claimed reward. Returns the milliseconds for a row. */
const fillScript = `(() => {
  const rounds = 300;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) sampleMonthPage.Update();
  return (performance.now() - start) / rounds / 31;
})()`;

/** Returns the value that 95 % of the measurements don't exceed. */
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
      name: `the sign-in calendar reopens in ${maxKeptOpenMs} ms (p95)`,
      ratio: maxKeptOpenMs / p95Of(keptOpenMs),
      goal: 1,
    },
    {
      name: `the sign-in calendar opens the first time in ${maxFirstOpenMs} ms (p95)`,
      ratio: maxFirstOpenMs / p95Of(firstOpenMs),
      goal: 1,
    },
    { name: `a row of the monthly plan is filled in ${maxRowMs} ms`, ratio: maxRowMs / rowMs, goal: 1 },
  ];
}
