import { openGallery } from '../gallery/open.ts';

/** Milliseconds for the almanac of thirty days, and for a step of a fast scroll through those of the month's card. */
const [keptLimit, firstLimit, stepLimit] = [16, 50, 0.05];

const scroll = `(() => {
  const steps = 3000;
  const start = performance.now();
  for (let i = 0; i < steps; i++) sampleMonth.ScrollTo(0, (i * 7) % 2000);
  return (performance.now() - start) / steps;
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
  await page.evaluate(scroll);
  const step: number = await page.evaluate(scroll);
  await close();
  return [
    { name: `the almanac, kept, opens in ${keptLimit} ms (p95)`, ratio: keptLimit / slowest(kept), goal: 1 },
    { name: `the almanac, new, opens in ${firstLimit} ms (p95)`, ratio: firstLimit / slowest(firsts), goal: 1 },
    { name: `the month's card scrolls on in ${stepLimit} ms`, ratio: stepLimit / step, goal: 1 },
  ];
}
