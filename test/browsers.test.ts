import { mkdir, writeFile } from 'node:fs/promises';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Play } from './play.page.ts';
import {
  createRole,
  expectedErrors,
  logIn,
  openPlay,
  type PlayTest,
  press,
  waitForFrames,
  waitForLanding,
  waitUntil,
  walkRight,
} from './play.ts';
import { otherBrowsers, pageOf } from './webDriver.ts';

declare const play: Play;
declare const consoleErrors: string[];

const windows = ['BackpackPanelExt', 'PlayerPanelExt', 'DuanzaoPanelExt', 'FulidatingPanelExt', 'RechargePanelExt'];
const pictures = '.build/browsers';

const installed = otherBrowsers.filter(({ isInstalled }) => isInstalled);
for (const { name, packages } of otherBrowsers.filter((one) => !installed.includes(one)))
  console.log(`The game isn't tried in ${name}, which isn't installed (Debian: apt-get install ${packages}).`);

let game: PlayTest;
beforeAll(async () => {
  if (installed.length) game = await openPlay('test/browsers.page.ts');
  await mkdir(pictures, { recursive: true });
});
afterAll(() => game?.close());

/** `npm run browsers` runs only this file, and saves a picture of each window. */
test.for(otherBrowsers)(
  'in $name a player logs in, walks and opens five windows without an error',
  async ({ id, open, isInstalled }, { skip }) => {
    skip(!isInstalled);
    const driver = await open();
    try {
      await driver.navigate(await game.openHost());
      const page = pageOf(driver);
      await logIn(page, id);
      await createRole(page);
      await waitForLanding(page);

      await walkRight(page);

      for (const name of windows) {
        await page.evaluate((window) => void play.Mgr.uiMgr.ShowPanelByType(window as never), name);
        await page.waitForFunction(
          (window) => play.Mgr.uiMgr.GetPanelByType<any>(window)!.btnClose.isVisibleInScene,
          name,
        );
        await waitForFrames(page, 5);
        await writeFile(`${pictures}/${id}-${name}.png`, await page.screenshot());
        await press(page, (window) => play.centerOf(play.Mgr.uiMgr.GetPanelByType<any>(window)!.btnClose), name);
        await waitUntil(page, () => !play.Mgr.uiMgr.VisibleWindows().length);
      }
      const errors = await page.evaluate(() => consoleErrors);
      expect(errors.filter((error) => !expectedErrors.test(error))).toEqual([]);
    } finally {
      await driver.close();
    }
  },
);
