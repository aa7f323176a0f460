import { logIn, openPlay, waitForLanding, waitUntil } from '../../test/play.ts';
import { createTestRole } from '../../test/testRole.ts';
import { trainRole } from '../../test/trainRole.ts';
import type { Visit } from '../visit.page.ts';
import type { WindowOpening } from './windows.page.ts';

declare const visit: Visit;
declare const windowOpening: WindowOpening;

const phone = { viewport: { width: 844, height: 390 }, deviceScaleFactor: 2, isMobile: true, hasTouch: true };
const slowProcessor = { rate: 4 };
/** The longest wait of a slow phone on a busy machine. */
const maxWaitMs = 180_000;
/** What players feel as "at once" is 100 ms. The rest is for a busy machine. */
const maxReopenMs = 200;

const medianOf = (list: number[]) => [...list].sort((a, b) => a - b)[list.length >> 1];

/** Measures how fast the windows of the main screen open on a phone, for a player of level 60. */
export default async function bench() {
  const game = await openPlay('tools/bench/windows.page.ts');
  const { world } = game.world.game;
  const account = await world.roles.logIn('li', 'secret');
  trainRole(createTestRole(world, account!, { level: 60 }));
  const page = await game.openPhone({ phone });
  page.setDefaultTimeout(maxWaitMs);
  await logIn(page, 'li');
  await waitForLanding(page);
  await page.evaluate(() => visit.suppressCues());
  await waitUntil(page, () => visit.hasLoaded());
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', slowProcessor);
  const firstMs: number[] = [];
  const againMs: number[] = [];
  const names = await page.evaluate(() => windowOpening.findButtonNames());
  // The second time, the pictures of most windows have been released.
  for (const times of [firstMs, againMs])
    for (const name of names) times.push(await page.evaluate((button) => windowOpening.measureMs(button), name));
  for (const [i, name] of names.entries())
    console.log(`${name.padEnd(24)} ${firstMs[i].toFixed().padStart(5)} ms, then ${againMs[i].toFixed()} ms`);
  console.log(
    `${'median'.padEnd(24)} ${medianOf(firstMs).toFixed().padStart(5)} ms, then ${medianOf(againMs).toFixed()} ms`,
  );
  await game.close();
  return [
    {
      name: `a phone opens a window again in ${maxReopenMs} ms (median of ${names.length})`,
      ratio: maxReopenMs / medianOf(againMs),
      goal: 1,
    },
  ];
}
