import { openModule } from '../browser.ts';
import type { Loader } from './loader.page.ts';

declare const loader: Loader;

export default async function bench() {
  const { page, close } = await openModule('tools/bench/loader.page.ts');
  const session = await page.context().newCDPSession(page);
  const measureMemoryBytes = async () => {
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return usedSize + (await page.evaluate(() => loader.measurePictureBytes()));
  };
  const maxFetches = await page.evaluate(() => loader.countMaxFetches());
  const runRounds = async (roundCount: number) => {
    for (let i = 0; i < roundCount; i++) await page.evaluate(() => loader.loadAndDestroy());
  };
  // The first rounds load what stays in memory for good, such as descriptions and compiled code.
  await runRounds(10);
  const bytesBefore = await measureMemoryBytes();
  await runRounds(20);
  const bytesAfter = await measureMemoryBytes();
  await close();
  return [
    { name: '1,000 requests for 300 files cause one fetch for each file', ratio: 1 / maxFetches, goal: 1 },
    // Rounded to a hundredth, since the browser's heap always changes a little.
    {
      name: 'memory is freed when the owners of the files are destroyed',
      ratio: Math.round((bytesBefore / bytesAfter) * 100) / 100,
      goal: 1,
    },
  ];
}
