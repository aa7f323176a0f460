import type { Play } from '../../test/play.page.ts';
import { createRole, logIn, openPlay, waitForLanding } from '../../test/play.ts';

declare const play: Play;

const robots = 200;
const seconds = 60;
/** Bytes by which the page may grow, since the first walks fill its caches. */
const maxGrowthBytes = 1_000_000;

export default async function bench() {
  const { openClient, close } = await openPlay();
  const page = await openClient({ width: 667, height: 375 });
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  await page.evaluate((count) => {
    for (let i = 0; i < count; i++) play.Mgr.robotMgr.CreateRobotPlayer();
  }, robots);
  const session = await page.context().newCDPSession(page);
  const used = async () => {
    await session.send('HeapProfiler.collectGarbage');
    return (await session.send('Runtime.getHeapUsage')).usedSize;
  };
  await page.waitForTimeout(20_000);
  const before = await used();
  await page.waitForTimeout(seconds * 1000);
  const grown = (await used()) - before;
  await close();
  return [
    {
      name: `${robots} robots wander for ${seconds} s without using more memory`,
      ratio: maxGrowthBytes / Math.max(grown, maxGrowthBytes / 100),
      goal: 1,
    },
  ];
}
