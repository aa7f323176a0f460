import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { build } from 'vite';
import { type Host, startHost } from '../host/host.ts';
import { nativeSettings } from '../host/nativeSettings.mjs';
import { launchBrowser } from '../tools/browser.ts';
import { installContent } from '../world/content/installedFiles.ts';
import { type OpenWorld, openWorld } from '../world/open.ts';
import { patience } from './patience.ts';
import type { Play } from './play.page.ts';

declare const play: Play;

/**
 * No faults of the client: a feature that this build lacks, and what a busy machine has not made in time. What follows
 * from a file that didn't come is no fault of its own either: one that there isn't has told so by its 404.
 */
export const excused =
  /没有这个功能|down error:(?:timeout|503)|^Failed to load resource|^sound: 404|LoadAnimationTxt!.*no such file/;

export interface Played {
  world: OpenWorld;
  /** What went wrong in any of the clients. */
  faults: string[];
  /**
   * A client on a machine of its own. No graphics card draws here: where only photographs are looked at, it has few
   * frames a second, and only those of a photograph are painted.
   */
  openClient(viewport: { width: number; height: number }, framesASecond?: number, hasTouch?: boolean): Promise<Page>;
  /** The program beside a client, for a browser of the caller's. Returns the address to open. */
  openHost(): Promise<string>;
  close(): Promise<void>;
}

/** A world of its own to play in, and clients that tell what is going on in them. */
export async function openPlay(entry = 'test/play.page.ts'): Promise<Played> {
  const folder = await mkdtemp(join(tmpdir(), 'play-'));
  const program = join(folder, 'program');
  const built = build({
    logLevel: 'error',
    build: { outDir: program, rolldownOptions: { input: { main: entry } } },
  });
  await installContent(program, built);
  const html = await readFile('index.html', 'utf8');
  await writeFile(join(program, 'index.html'), html.replace('/src/main.ts', './main.js'));
  const world = await openWorld({ release: program, data: join(folder, 'world') });
  let browser: Promise<Browser> | undefined;
  const hosts: Host[] = [];
  const faults: string[] = [];
  let clients = 0;
  const openHost = async () => {
    const host = await startHost({
      programFolder: program,
      writableFolder: join(folder, `client${clients++}`),
      settings: { ...nativeSettings, ...world.settings },
    });
    hosts.push(host);
    return host.newInvitationUrl;
  };
  return {
    world,
    faults,
    openHost,
    async openClient(viewport, framesASecond, hasTouch = false) {
      browser ??= launchBrowser();
      const context = await (await browser).newContext({ viewport, hasTouch });
      if (framesASecond) await context.addInitScript(drawSlowly(1000 / framesASecond) + paintRarely);
      const page = await context.newPage();
      if (framesASecond) paintForPhotographs(page);
      page.setDefaultTimeout(patience);
      page.on('pageerror', (error) => faults.push(String(error.stack)));
      page.on('console', (message) => {
        if (message.type() === 'error' && !excused.test(message.text())) faults.push(message.text());
      });
      await page.goto(await openHost());
      return page;
    },
    async close() {
      await (await browser)?.close();
      await Promise.all(hosts.map((host) => host.close()));
      await world.close();
      await rm(folder, { recursive: true, force: true, maxRetries: 10 });
    },
  };
}

/** As text: what is compiled here may call for helpers that a page lacks. */
const drawSlowly = (gap: number) => `{
  const ask = requestAnimationFrame.bind(window);
  let shown = 0;
  window.requestAnimationFrame = (draw) => {
    const look = (now) => (now !== shown && now - shown < ${gap} ? ask(look) : draw((shown = now)));
    return ask(look);
  };
}`;

/** What others are made of is painted always. */
const paintRarely = `{
  const gl = WebGL2RenderingContext.prototype;
  const bind = gl.bindFramebuffer;
  gl.bindFramebuffer = function (target, buffer) {
    this.isAside = !!buffer;
    bind.call(this, target, buffer);
  };
  for (const name of ['clear', 'drawElements', 'drawArrays', 'drawElementsInstanced', 'drawArraysInstanced']) {
    const draw = gl[name];
    gl[name] = function (...given) {
      if (this.isAside || window.isLookedAt) draw.apply(this, given);
      window.isPainted ||= !this.isAside && window.isLookedAt;
    };
  }
}`;

function paintForPhotographs(page: Page): void {
  const shoot = page.screenshot.bind(page);
  page.screenshot = async (options) => {
    await page.evaluate('window.isPainted = !(window.isLookedAt = true)');
    // While a land is loaded pictures are rare.
    await page.waitForFunction('window.isPainted');
    await frames(page, 3);
    const picture = await shoot(options);
    await page.evaluate('window.isLookedAt = false');
    return picture;
  };
}

interface Spot {
  x: number;
  y: number;
}
type Find<Given> = (given: Given) => Spot | null | undefined | false;

export const until = (page: Page, is: () => unknown, timeout?: number) =>
  page.waitForFunction(is, undefined, { polling: 50, timeout });

/** Until the game has drawn some pictures, however slowly. */
export const frames = (page: Page, count: number) =>
  page.evaluate(async (left) => {
    for (; left > 0; left--) await new Promise(requestAnimationFrame);
  }, count);

/** Presses what is shown, as soon as it has come to rest and been seen for a moment. */
export async function press<Given = undefined>(page: Page, find: Find<Given>, given?: Given): Promise<void> {
  let last: Spot | undefined;
  for (;;) {
    const found = await page.waitForFunction(find as Find<unknown>, given, { polling: 50 });
    const at = (await found.jsonValue()) as Spot;
    if (at.x === last?.x && at.y === last.y && (await page.evaluate((spot) => play.isSettled(spot), at))) break;
    last = at;
    await frames(page, 4);
  }
  await page.mouse.click(last.x, last.y);
}

export async function logIn(page: Page, name: string, password = 'secret'): Promise<void> {
  // Whoever presses again at once is not heard.
  await until(page, () => {
    const panel = play.Mgr.login?.loginPanel;
    return panel?.btn1.isVisibleInScene && Date.now() > panel.loginTime + 100;
  });
  await press(page, () => play.middle(play.Mgr.login.loginPanel!.editName));
  for (const [type, text] of Object.entries({ text: name, password })) {
    await page.waitForSelector(`input[type=${type}]`);
    await page.keyboard.press('Control+a');
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
}

/** Takes the name that is proposed. */
export async function createRole(page: Page): Promise<void> {
  await press(page, () => {
    const panel = play.Mgr.uiMgr.GetPanelByType<any>('CreateRolePanelExt');
    return panel?.isVisibleInScene && play.middle(panel.btnCreate);
  });
}

/** Until the player stands on a map and can go. */
export const landed = (page: Page) => until(page, () => play.isFree());
