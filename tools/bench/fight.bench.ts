import type { Crowd } from './crowd.page.ts';
import type { Fight } from './fight.page.ts';
import { enterWorld } from './inGame.ts';

declare const crowd: Crowd;
declare const fight: Fight;

const [players, monsters] = [50, 100];
const busyFrame = 8;

/** Everybody strikes at once, with all skills: what a client has to show in the middle of it. */
export default async function bench() {
  const { game, page } = await enterWorld('tools/bench/fight.page.ts');
  await page.evaluate(([players, monsters]) => crowd.arrive(players, monsters, 0), [players, monsters]);
  await page.evaluate(() => fight.run(600, 1));
  const rounds: Awaited<ReturnType<Fight['run']>>[] = [];
  for (let i = 0; i < 4; i++) rounds.push(await page.evaluate(() => fight.run(30, 240)));
  await game.close();
  // Others may be at work on the machine: the quietest round counts.
  const busiest = Math.min(...rounds.map(({ times }) => times.sort((a, b) => a - b)[Math.ceil(0.95 * 240) - 1]));
  const made = rounds.at(-1)!.made;
  return [
    {
      name: `${players} people fight ${monsters} monsters: a frame's script in ${busyFrame} ms (p95)`,
      ratio: busyFrame / busiest,
      goal: 1,
    },
    { name: `${made} new nodes in 240 frames of it`, ratio: made ? 1 / made : 1, goal: 1 },
  ];
}
