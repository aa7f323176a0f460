import { openGallery } from '../gallery/open.ts';

/** Milliseconds for the almanac of thirty days, and for a row of the month's card. */
const [keptLimit, firstLimit, rowLimit] = [16, 50, 0.05];

/** Its thirty-one rows are filled anew whenever one of them has been taken. */
const fill = `(() => {
  const rounds = 300;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) sampleMonth.Update();
  return (performance.now() - start) / rounds / 31;
})()`;

/** The value that nineteen of twenty stay below. */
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
