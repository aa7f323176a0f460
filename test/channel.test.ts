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

const pressEnter = () =>
  press(page, () => {
    const panel = play.Mgr.login?.loginPanel;
    const isReady = quick.isLoggedIn && panel?.btn1.isVisibleInScene && Date.now() > panel.loginTime + 100;
    return isReady && play.centerOf(panel.btn1);
  });
const playerOnServer = () => game.world.game.world.players.get('li|7');

test("the channel's user enters the gateway's server without a password, and the channel learns of the new role", async () => {
  await pressEnter();
  // The channel logs the player out before a role is created. The next login can still create it.
  await waitUntil(page, () => play.Mgr.uiMgr.GetPanelByType('CreateRolePanelExt')?.isVisibleInScene);
  await page.evaluate(() => quick.logout());
  await pressEnter();
  await createRole(page);
  await waitForLanding(page);
  const name = await page.evaluate(() => play.Mgr.mainPlayer!.sBaseName);
  expect(playerOnServer()?.role?.name).toBe(name);
  const about = { roleName: name, serverId: '1', serverName: '听雨一服' };
  expect(await page.evaluate(() => quick.told)).toMatchObject([
    ['logout'],
    ['role', { ...about, is_new: true }],
    ['role', { ...about, is_new: false }],
  ]);
});

test("a channel's user is back after a lost connection, and after a logout the list shows the server with the role", async () => {
  const lost = playerOnServer();
  game.world.game.dropAllPeers();
  await expect.poll(() => playerOnServer() !== lost && playerOnServer()?.line).toBeTruthy();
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

test('a login that the channel refuses shows the reason, and works once the channel accepts the user again', async () => {
  await page.evaluate(() => {
    quick.password = 'wrong';
    quick.logout();
  });
  await waitUntil(page, () => {
    const panel = play.Mgr.uiMgr.GetPanelByType<any>('AlertExt');
    return panel?.isVisibleInScene && /登录失败/.test(panel._html);
  });
  // Before the tap, which begins the next login at once.
  await page.evaluate(() => void (quick.password = 'secret'));
  await press(page, () => play.centerOf(play.Mgr.uiMgr.GetPanelByType<any>('AlertExt').btnSure));
  await pressEnter();
  await waitForLanding(page);
});
