import type { Play } from '../../test/play.page.ts';
import { createRole, logIn, openPlay, waitForLanding } from '../../test/play.ts';

declare const play: Play;

const robotCount = 200;
const measuredSeconds = 60;
/** Bytes by which the page's memory may grow, since the first walks fill its caches. */
const maxGrowthBytes = 1_000_000;

export default async function bench() {
  const { openClient, close } = await openPlay();
  const page = await openClient({ width: 667, height: 375 });
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  await page.evaluate((count) => {
    for (let i = 0; i < count; i++) play.Mgr.robotMgr.CreateRobotPlayer();
  }, robotCount);
  const session = await page.context().newCDPSession(page);
  const measureHeapBytes = async () => {
    await session.send('HeapProfiler.collectGarbage');
    return (await session.send('Runtime.getHeapUsage')).usedSize;
  };
  await page.waitForTimeout(20_000);
  const bytesBefore = await measureHeapBytes();
  await page.waitForTimeout(measuredSeconds * 1000);
  const grownBytes = (await measureHeapBytes()) - bytesBefore;
  await close();
  return [
    {
      name: `${robotCount} robots wander for ${measuredSeconds} s without using more memory`,
      ratio: maxGrowthBytes / Math.max(grownBytes, maxGrowthBytes / 100),
      goal: 1,
    },
  ];
}
