import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Quick } from './channel.page.ts';
import type { Play } from './play.page.ts';
import { createRole, openPlay, type PlayTest, press, waitForLanding, waitUntil } from './play.ts';

declare const play: Play;
declare const quick: Quick;

let game: PlayTest;
let page: Page;

beforeAll(async () => {
  game = await openPlay('test/channel.page.ts');
  page = await game.openClient({ width: 667, height: 375 });
});
afterAll(() => game?.close());

const enter = () =>
  press(page, () => {
    const panel = play.Mgr.login?.loginPanel;
    return panel?.btn1.isVisibleInScene && Date.now() > panel.loginTime + 100 && play.centerOf(panel.btn1);
  });
const known = () => game.world.game.world.players.get('li|7');

test("the channel's user enters the gateway's server without a password, and the channel hears of his role", async () => {
  await enter();
  // Logged out by the channel before he has a role, he can make one when he comes again.
  await waitUntil(page, () => play.Mgr.uiMgr.GetPanelByType('CreateRolePanelExt')?.isVisibleInScene);
  await page.evaluate(() => quick.logout());
  await enter();
  await createRole(page);
  await waitForLanding(page);
  const name = await page.evaluate(() => play.Mgr.mainPlayer!.sBaseName);
  expect(known()?.role?.name).toBe(name);
  const about = { roleName: name, serverId: '1', serverName: '听雨一服' };
  expect(await page.evaluate(() => quick.told)).toMatchObject([
    ['logout'],
    ['role', { ...about, is_new: true }],
    ['role', { ...about, is_new: false }],
  ]);
});

test('a lost line lets him back in, and after a logout the list shows where he has a role', async () => {
  const lost = known();
  game.world.game.dropAllPeers();
  await expect.poll(() => known() !== lost && known()?.line).toBeTruthy();
  await waitForLanding(page);
  await page.evaluate(() => quick.logout());
  await waitUntil(page, () => play.Mgr.login.loginPanel?.btn1.isVisibleInScene);
  await press(page, () => play.centerOf(play.Mgr.login.loginPanel!.img2));
  await press(page, () => {
    const panel = play.Mgr.uiMgr.GetPanelByType<any>('ChooseServerPanelExt');
    return panel?.isVisibleInScene && play.centerOf(panel.sbtnYiyou);
  });
  await waitUntil(page, () => {
    const [server] = play.Mgr.uiMgr.GetPanelByType<any>('ChooseServerPanelExt').data;
    return server?.NAME === '听雨一服';
  });
  expect(game.faults).toEqual([]);
});

test('whom the channel refuses reads so, and gets in as soon as it knows him again', async () => {
  await page.evaluate(() => {
    quick.password = 'wrong';
    quick.logout();
  });
  const answer = () =>
    press(page, () => {
      const panel = play.Mgr.uiMgr.GetPanelByType<any>('AlertExt');
      return panel?.isVisibleInScene && /登录失败/.test(panel._html) && play.centerOf(panel.btnSure);
    });
  await answer();
  await page.evaluate(() => void (quick.password = 'secret'));
  await answer();
  await enter();
  await waitForLanding(page);
});
