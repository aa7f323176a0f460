import type { Play } from '../../test/play.page.ts';
import { createRole, logIn, openPlay, waitForLanding } from '../../test/play.ts';

declare const play: Play;

/** Maximum milliseconds from the login to the first step, without the landing animation, which takes `landingMs`. */
const maxWaitMs = 3000;
const landingMs = 2000;
const visitCount = 3;

export default async function bench() {
  const game = await openPlay();
  const page = await game.openClient({ width: 1334, height: 750 });
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  // Lets the client finish loading the content that it needs later.
  await page.waitForTimeout(5000);
  const times: number[] = [];
  for (let i = 0; i < visitCount; i++) {
    await page.reload();
    await page.waitForFunction(() => play.Mgr.login?.loginPanel?.btn1.isVisibleInScene);
    await logIn(page, 'li');
    const start = Date.now();
    await waitForLanding(page);
    times.push(Date.now() - start - landingMs);
  }
  await game.close();
  console.log(`from the last key to the first step: ${times.map((time) => time + landingMs).join(', ')} ms`);
  return [
    {
      name: 'from the login to the first step on a known map in 3 s',
      ratio: maxWaitMs / Math.min(...times),
      goal: 1,
    },
  ];
}
