import { openModule } from '../browser.ts';
import type { Loader } from './loader.page.ts';

declare const loader: Loader;

export default async function bench() {
  const { page, close } = await openModule('tools/bench/loader.page.ts');
  const session = await page.context().newCDPSession(page);
  const memory = async () => {
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return usedSize + (await page.evaluate(() => loader.pictureBytes()));
  };
  const most = await page.evaluate(() => loader.mostFetches());
  const rounds = async (count: number) => {
    for (let i = 0; i < count; i++) await page.evaluate(() => loader.round());
  };
  // By now everything that stays in memory for good has loaded, such as descriptions and compiled code.
  await rounds(10);
  const before = await memory();
  await rounds(20);
  const after = await memory();
  await close();
  return [
    { name: '300 files asked for 1,000 times: one fetch each', ratio: 1 / most, goal: 1 },
    // To a hundredth, since the browser's own heap always changes a little.
    {
      name: 'memory before, and after their owners are gone',
      ratio: Math.round((before / after) * 100) / 100,
      goal: 1,
    },
  ];
}
