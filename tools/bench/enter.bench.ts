import type { Play } from '../../test/play.page.ts';
import { createRole, logIn, openPlay, waitForLanding } from '../../test/play.ts';

declare const play: Play;

/** Milliseconds that one may wait before one walks, besides the fall from the sky, which is the game's own show. */
const goal = 3000;
const show = 2000;
const visits = 3;

export default async function bench() {
  const game = await openPlay();
  const page = await game.openClient({ width: 1334, height: 750 });
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  // What will be needed in a while comes while he stands about.
  await page.waitForTimeout(5000);
  const times: number[] = [];
  for (let i = 0; i < visits; i++) {
    await page.reload();
    await page.waitForFunction(() => play.Mgr.login?.loginPanel?.btn1.isVisibleInScene);
    await logIn(page, 'li');
    const start = Date.now();
    await waitForLanding(page);
    times.push(Date.now() - start - show);
  }
  await game.close();
  console.log(`from the last key to the first step: ${times.map((time) => time + show).join(', ')} ms`);
  return [
    { name: 'from pressing to walking on a map seen before, within 3 s', ratio: goal / Math.min(...times), goal: 1 },
  ];
}
