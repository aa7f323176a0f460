import { openGallery } from '../gallery/open.ts';

/**
 * Milliseconds for the sign-in calendar of thirty days, opened again and for the first time, and for a row of the
 * monthly plan.
 */
const keptLimit = 16;
const firstLimit = 50;
const rowLimit = 0.05;

/** All thirty-one rows are filled again whenever one was claimed. */
const fill = `(() => {
  const rounds = 300;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) sampleMonth.Update();
  return (performance.now() - start) / rounds / 31;
})()`;

/** The value below which nineteen of twenty measurements lie. */
const slowest = (times: number[]) => times.toSorted((a, b) => a - b)[Math.ceil(times.length * 0.95) - 1];

export default async function bench() {
  const { page, ask, close } = await openGallery();
  await ask('show', 'welfare/signIn');
  const firsts: number[] = [];
  const kept: number[] = [];
  for (let i = 0; i < 10; i++) {
    const times = await ask('times', 'QiandaoMainExt', 10);
    firsts.push(times.first);
    kept.push(...times.kept);
  }
  await ask('show', 'treasury/month');
  await page.evaluate(fill);
  const row: number = await page.evaluate(fill);
  await close();
  return [
    { name: `the almanac, kept, opens in ${keptLimit} ms (p95)`, ratio: keptLimit / slowest(kept), goal: 1 },
    { name: `the almanac, new, opens in ${firstLimit} ms (p95)`, ratio: firstLimit / slowest(firsts), goal: 1 },
    { name: `a row of the month's card is filled in ${rowLimit} ms`, ratio: rowLimit / row, goal: 1 },
  ];
}
