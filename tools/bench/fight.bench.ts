import type { Crowd } from './crowd.page.ts';
import type { Fight } from './fight.page.ts';
import { enterWorld } from './inGame.ts';

declare const crowd: Crowd;
declare const fight: Fight;

const [players, monsters] = [50, 100];
const busyFrame = 8;
/** Frames until everything has been seen once, and those that are measured together. */
const [warming, glance] = [600, 6];

/** Everybody strikes at once, with all skills: what a client has to show in the middle of it. */
export default async function bench() {
  const { game, page } = await enterWorld('tools/bench/fight.page.ts');
  await page.evaluate(([players, monsters]) => crowd.arrive(players, monsters, 0), [players, monsters]);
  await page.evaluate(() => fight.begin());
  await page.evaluate((frames) => fight.go(frames), warming);
  // What the page itself has worked: others may be at work on the machine.
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const worked = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000;
  };
  const times: number[] = [];
  let made = 0;
  for (let i = 0; i < 40; i++) {
    const before = await worked();
    made += await page.evaluate((frames) => fight.go(frames), glance);
    times.push(((await worked()) - before) / glance);
  }
  await game.close();
  const busiest = times.sort((a, b) => a - b)[37];
  return [
    {
      name: `${players} people fight ${monsters} monsters: a frame's script in ${busyFrame} ms (p95 of glances)`,
      ratio: busyFrame / busiest,
      goal: 1,
    },
    { name: `${made} new nodes in ${40 * glance} frames of it`, ratio: made ? 1 / made : 1, goal: 1 },
  ];
}
