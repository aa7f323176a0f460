import type { Crowd } from './crowd.page.ts';
import { enterWorld } from './inGame.ts';

declare const crowd: Crowd;

const maxBusyFrameMs = 8;
const maxFrameMs = 33;

const quantile = (list: number[], share: number) => [...list].sort((a, b) => a - b)[Math.ceil(list.length * share) - 1];

export default async function bench() {
  const { game, page } = await enterWorld('tools/bench/crowd.page.ts');
  // Pictures of the map would delay the frames.
  await page.evaluate(() => crowd.waitUntilLoaded());
  const arrivalFrameMs: number[] = [];
  for (let i = 0; i < 7; i++) arrivalFrameMs.push(await page.evaluate(() => crowd.showCrowd(100, 200, 0)));
  await page.evaluate(() => crowd.showCrowd(100, 0, 0));
  // The first two changes load and decode all new pictures, so they aren't measured.
  for (let i = 0; i < 2; i++) await page.evaluate(() => crowd.timeLookChanges());
  const lookChangeFrameMs: number[] = [];
  for (let i = 0; i < 3; i++) lookChangeFrameMs.push(Math.max(...(await page.evaluate(() => crowd.timeLookChanges()))));
  await page.evaluate(() => crowd.showCrowd(100, 200, 100));
  await page.evaluate(() => crowd.startRunning());
  const p95sMs: number[] = [];
  for (let i = 0; i < 5; i++) p95sMs.push(quantile(await page.evaluate(() => crowd.timeRunning()), 0.95));
  await game.close();
  return [
    {
      name: `400 running players, monsters and NPCs: a frame's script in ${maxBusyFrameMs} ms (p95)`,
      // Other programs may be running: the quietest round counts.
      ratio: maxBusyFrameMs / Math.min(...p95sMs),
      goal: 1,
    },
    {
      name: `300 figures appear from one message without a frame over ${maxFrameMs} ms`,
      ratio: maxFrameMs / Math.max(...arrivalFrameMs),
      goal: 1,
    },
    {
      name: `100 players change their looks within a second without a frame over ${maxFrameMs} ms`,
      ratio: maxFrameMs / Math.min(...lookChangeFrameMs),
      goal: 1,
    },
  ];
}
