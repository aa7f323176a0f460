import type { Crowd } from './crowd.page.ts';
import type { Fight } from './fight.page.ts';
import { enterWorld } from './inGame.ts';

declare const crowd: Crowd;
declare const fight: Fight;

const players = 50;
const monsters = 100;
const maxFrameMs = 8;
/** Frames until everything has appeared once, and frames that are measured together. */
const warmUpFrames = 600;
const framesPerSample = 6;

/** Everybody attacks at once with all skills: the most that a client has to show. */
export default async function bench() {
  const { game, page } = await enterWorld('tools/bench/fight.page.ts');
  await page.evaluate(([players, monsters]) => crowd.arrive(players, monsters, 0), [players, monsters]);
  await page.evaluate(() => fight.begin());
  await page.evaluate((frames) => fight.go(frames), warmUpFrames);
  // The processor time of the page alone, since other programs may be running.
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
    made += await page.evaluate((frames) => fight.go(frames), framesPerSample);
    times.push(((await worked()) - before) / framesPerSample);
  }
  await game.close();
  const busiest = times.sort((a, b) => a - b)[37];
  return [
    {
      name: `${players} people fight ${monsters} monsters: a frame's script in ${maxFrameMs} ms (p95 of glances)`,
      ratio: maxFrameMs / busiest,
      goal: 1,
    },
    { name: `${made} new nodes in ${40 * framesPerSample} frames of it`, ratio: made ? 1 / made : 1, goal: 1 },
  ];
}
