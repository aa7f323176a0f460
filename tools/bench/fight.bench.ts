import type { Crowd } from './crowd.page.ts';
import type { Fight } from './fight.page.ts';
import { enterWorld } from './inGame.ts';

declare const crowd: Crowd;
declare const fight: Fight;

const playerCount = 50;
const monsterCount = 100;
const maxFrameMs = 8;
/** Frames that run first, until every skill has been shown once, and frames that are measured together. */
const warmUpFrames = 600;
const framesPerSample = 6;

/** Measures the largest fight that a client shows: all players and monsters attack with all their skills. */
export default async function bench() {
  const { game, page } = await enterWorld('tools/bench/fight.page.ts');
  await page.evaluate(([players, monsters]) => crowd.showCrowd(players, monsters, 0), [playerCount, monsterCount]);
  await page.evaluate(() => fight.startFight());
  await page.evaluate((frames) => fight.runFrames(frames), warmUpFrames);
  // Reads the processor time of the page's thread, which other programs don't affect.
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const readScriptMs = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000;
  };
  const times: number[] = [];
  for (let i = 0; i < 40; i++) {
    const before = await readScriptMs();
    await page.evaluate((frames) => fight.runFrames(frames), framesPerSample);
    times.push(((await readScriptMs()) - before) / framesPerSample);
  }
  await game.close();
  const p95FrameMs = times.sort((a, b) => a - b)[37];
  return [
    {
      name: `${playerCount} players fight ${monsterCount} monsters: a frame's script in ${maxFrameMs} ms (p95)`,
      ratio: maxFrameMs / p95FrameMs,
      goal: 1,
    },
  ];
}
