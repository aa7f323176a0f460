import { mkdir } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import type { Play } from '../../test/play.page.ts';
import { logIn, openPlay, press, waitForFrames, waitForLanding } from '../../test/play.ts';
import { trainRole } from '../../test/trainRole.ts';
import { guildOf } from '../../world/features/guilds/guilds.ts';
import { createResidents } from '../../world/features/residents/residents.ts';
import { maxHpOf, updateAttributes } from '../../world/ground/attributes.ts';
import { mainQuestSteps } from '../../world/tables/story.ts';
import type { Company } from '../company.page.ts';
import type { Road } from '../road.page.ts';

declare const company: Company;
declare const play: Play;
declare const road: Road;

// Helpers for all scenes: the server, the players' browsers, and functions that tap the controls in them.

const folder = '.build/company';
export const size = { width: 844, height: 390 };
/** Maximum milliseconds of each wait. It is this long because three browsers on one machine are slow. */
export const maxWaitMs = 300_000;
/** Maximum milliseconds that `expectState` waits. */
const maxExpectedMs = 90_000;
/** After this time without success an action is repeated. */
export const repeatAfterMs = 30_000;
/** The share of the gear for their level that the players have. */
const gearShare = 0.7;

await mkdir(folder, { recursive: true });
export const game = await openPlay('tools/company.page.ts');
export const { world, context } = game.world.game;
createResidents(context);
/** The scene that is played, and the number of its screenshots. */
let [scene, screenshotCount] = ['', 0];
export const pages: Page[] = [];

export function beginScene(name: string): void {
  [scene, screenshotCount] = [name, 0];
}

export const tapControl = (page: Page, what: string) => press(page, (wanted) => company.findClickPoint(wanted), what);

export async function typeText(page: Page, words: string, field = '请输入聊天内容') {
  await tapControl(page, field);
  await page.keyboard.type(words);
  await page.keyboard.press('Enter');
}

export async function saveScreenshot(page: Page, name: string) {
  await page.waitForTimeout(1000);
  await waitForFrames(page, 30);
  await page.screenshot({ path: `${folder}/${scene}-${String(++screenshotCount).padStart(2, '0')}-${name}.png` });
  console.log(`${scene}: ${name}`);
}

export const answerOptions = {
  /** The dialogs of this page aren't answered, since its player is looking at a window. */
  unansweredPage: null as Page | null,
  /** Red packets of others cover the screen, so they are closed except in the scene about them. */
  isRedPacketScene: false,
};

/** How often each page has been found without a dialog since the last one. */
const quietChecks = new WeakMap<Page, number>();
/** Number of checks without a dialog after which no further cue is expected. */
const minQuietChecks = 8;

/** Answers all dialogs that open on a page, until the page is closed. */
async function keepAnsweringDialogs(page: Page) {
  // A red packet may cover a cue, and a dialog the red packet, so they take turns.
  for (let isPacketsTurn = false; !page.isClosed(); isPacketsTurn = !isPacketsTurn) {
    const { unansweredPage, isRedPacketScene } = answerOptions;
    const [dialog, packet] = await page
      .evaluate(() => [road.answerButton(), company.redPacketCloseButton()])
      .catch(() => [null, null]);
    const buttons = [page !== unansweredPage && dialog, !isRedPacketScene && packet];
    const button = (isPacketsTurn && buttons[1]) || buttons[0] || buttons[1];
    quietChecks.set(page, button ? 0 : (quietChecks.get(page) ?? 0) + 1);
    if (button) await page.mouse.click(button.x, button.y).catch(() => {});
    await new Promise((done) => setTimeout(done, 500));
  }
}

/** Logs a player in, whose role may be from an earlier scene. */
export async function openPlayer(account: string, name: string, level: number, job = 1): Promise<Page> {
  const { roles } = world;
  const own = (await roles.logIn(account, 'secret'))!;
  const role = own.role ?? roles.createRole(own, name, job);
  // The main quest would lead the player away after each login.
  const finishedQuests = { held: [], last: mainQuestSteps.at(-1)!.id, lastId: 0, branches: [] };
  Object.assign(
    role.state('tasks', () => ({})),
    finishedQuests,
  );
  role.level = level;
  // The role may have gained levels since its last login.
  trainRole(role, gearShare);
  updateAttributes(role);
  role.hp = maxHpOf(role);
  const page = await game.openClient(size, 15);
  pages.push(page);
  page.setDefaultTimeout(maxWaitMs);
  await logIn(page, account);
  await waitForLanding(page);
  void keepAnsweringDialogs(page);
  // New levels bring many cues. A tap that is meant for the last one would close the first window of the scene.
  await waitForState(`the last cue for ${name}`, () => (quietChecks.get(page) ?? 0) >= minQuietChecks);
  return page;
}

/** Closes the player's browser, whatever the player is doing, and logs in with a new one. */
export async function reloadPlayer(page: Page, ...who: Parameters<typeof openPlayer>): Promise<Page> {
  await page.context().close();
  return openPlayer(...who);
}

const chatStrip = 'ShortcutPanelExt.imgChatBg1';

/** Folds the row of function buttons away if it is open, since it hides the chat strip and the cues. */
export async function foldButtonRow(page: Page) {
  const button = await page.evaluate(
    (words) => !company.findClickPoint(words) && company.findClickPoint('ShortcutPanelExt.sbtnShousuo'),
    chatStrip,
  );
  if (!button) return;
  await page.mouse.click(button.x, button.y);
  await page.waitForTimeout(1000);
}

export async function openChat(page: Page) {
  // Repeats the tap, since answering a cue closes the chat again.
  await waitForState('the chat', async () => {
    const button = await page.evaluate(
      ([strip, ...cues]) =>
        // A cue may cover the chat strip.
        cues.map((cue) => company.findClickPoint(`${cue}.btnClose`)).find(Boolean) ?? company.findClickPoint(strip),
      [chatStrip, 'ActiveMarkExt', 'BecomeStrongerMarkExt'],
    );
    if (button) await page.mouse.click(button.x, button.y);
    else await foldButtonRow(page);
    await page.waitForTimeout(2000);
    return page.evaluate(() => company.findClickPoint('ChatPanelExt.btnLeft'));
  });
}

/** Closes the windows of friends and chat. */
export async function closeChats(page: Page) {
  for (const way of ['YoujianPanelExt.btnClose', 'ChatPanelExt.btnLeft']) {
    await page.waitForFunction(() => !road.answerButton());
    if (!(await page.evaluate((button) => company.findClickPoint(button), way))) continue;
    await tapControl(page, way);
    await page.waitForFunction((button) => !company.findClickPoint(button), way);
  }
}

/** Opens a red packet. If the player is too slow, it opens by itself, and a notice may name the share. */
export async function openRedPacket(page: Page) {
  const opened = page.waitForFunction(
    () => company.findClickPoint('RedPacketInfoExt.btnClose') ?? company.findClickPoint('的红包：抢到'),
  );
  await Promise.race([opened, tapControl(page, 'RedPacketPanelExt.btnChai')]);
  await opened;
}

export const guildGetter = (account: string) => () => guildOf(world.players.get(account)!);

/** Waits until a state is reached, and returns true; returns false if it isn't within this time. */
async function isReachedWithin(milliseconds: number, isSo: () => unknown): Promise<boolean> {
  const end = Date.now() + milliseconds;
  while (!(await isSo())) {
    if (Date.now() > end) return false;
    await new Promise((done) => setTimeout(done, 200));
  }
  return true;
}

/** Waits until the server has reached a state, which takes a browser some time. */
export async function waitForState(what: string, isSo: () => unknown): Promise<void> {
  if (!(await isReachedWithin(maxWaitMs, isSo))) throw new Error(`${what}: never`);
}

/** States that weren't reached in time, though the scene went on. */
export const failures: string[] = [];

/** Like `waitForState`, but if the state isn't reached, the scene goes on, and `failures` has it. */
export async function expectState(page: Page, what: string, isSo: () => unknown): Promise<void> {
  if (await isReachedWithin(maxExpectedMs, isSo)) return;
  failures.push(what);
  console.log(`NOT ${what}: ${await page.evaluate(() => road.describeState())}`);
  await saveScreenshot(page, 'wrong');
}

export const openGuildWindow = (page: Page) => page.evaluate(() => company.openWindow('GuildPanelExt'));

export const accounts = ['li', 'bai', 'su'] as const;
export const mapIdOf = (account: string) => world.players.get(account)?.line?.map.q_map_id;

/** Opens a window until it stays open: a tap that answers an earlier question may close it. */
export async function openWindow(page: Page, window: string) {
  do {
    await page.evaluate((name) => company.openWindow(name), window);
    await page.waitForTimeout(2000);
  } while (!(await page.evaluate((way) => company.findClickPoint(way), `${window}.btnClose`)));
}
