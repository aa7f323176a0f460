import { type ChildProcess, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { mkdtemp, readFile, rm, symlink, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import type { Browser, Page } from 'playwright-core';
import { waitUntil } from '../../test/play.ts';
import { launchBrowser } from '../browser.ts';

declare const play: import('../../test/play.page.ts').Play;

/** The last commit before all pictures were drawn anew. Its figures and icons took hardly any time to draw. */
const earlierCommit = 'f123c4f^';
const rounds = 2;

const runCommand = (folder: string, command: string, ...args: string[]) =>
  execFileSync(command, args, {
    cwd: folder,
    // With NODE_ENV set to "production", npm would leave out the packages for building.
    env: { ...process.env, NODE_ENV: '' },
    stdio: ['ignore', 'ignore', 'inherit'],
  });

/**
 * Makes a folder with a commit and its packages, like a fresh clone. Its client is built so that tests can read its
 * state.
 */
async function prepareClone(folder: string, commit: string): Promise<string> {
  const clone = join(folder, commit.replace(/\W/g, ''));
  runCommand('.', 'git', 'clone', '-q', '--no-checkout', '.', clone);
  runCommand(clone, 'git', 'checkout', '-q', commit);
  const hasSamePackages =
    (await readFile(join(clone, 'package-lock.json'), 'utf8')) === (await readFile('package-lock.json', 'utf8'));
  // Without the file `.installed` the packages would be installed again, through the link and into the project's own
  // folder.
  if (hasSamePackages && existsSync('node_modules/.installed'))
    await symlink(join(process.cwd(), 'node_modules'), join(clone, 'node_modules'));
  runCommand(clone, process.execPath, '-e', "import('./tools/install.mjs').then(({ install }) => install())");
  const indexPath = join(clone, 'index.html');
  await writeFile(indexPath, (await readFile(indexPath, 'utf8')).replace('/src/main.ts', '/test/play.page.ts'));
  return clone;
}

/** Waits until the game has started, and returns its address. */
const waitForAddress = (game: ChildProcess): Promise<string> =>
  new Promise((resolve, reject) => {
    createInterface({ input: game.stdout! }).on('line', (line) => {
      const [url] = /http:\S+/.exec(line) ?? [];
      if (url) resolve(url);
    });
    game.once('exit', () => reject(new Error('The game has ended.')));
  });

/** Clicks every 100 ms until a state is reached, so that the measured time is almost only the game's own. */
async function pressUntil(
  page: Page,
  findTarget: () => { x: number; y: number },
  isReached: () => unknown,
): Promise<void> {
  while (!(await page.evaluate(isReached))) {
    const { x, y } = await page.evaluate(findTarget);
    await page.mouse.click(x, y);
    await page.waitForTimeout(100);
  }
}

/**
 * Returns the seconds from the start until the login screen is shown, the character is seen in the creation screen, the
 * player can walk, and the ground below the player is drawn.
 */
async function measureFirstStart(clone: string, browser: Browser): Promise<number[]> {
  for (const builtFolder of ['.build', '.data', 'dist'])
    await rm(join(clone, builtFolder), { recursive: true, force: true });
  const start = Date.now();
  const times: number[] = [];
  const recordTime = () => times.push((Date.now() - start) / 1000);
  const game = spawn(process.execPath, ['tools/start.mjs'], {
    cwd: clone,
    env: { ...process.env, CI: '1' },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const context = await browser.newContext({ viewport: { width: 1334, height: 750 } });
  try {
    const page = await context.newPage();
    page.setDefaultTimeout(120_000);
    await page.goto(await waitForAddress(game));
    await waitUntil(page, () => play.Mgr.login?.loginPanel?.btn1.isVisibleInScene);
    recordTime();
    // The earlier commit has other names for these functions.
    await page.evaluate(() => {
      const { middle, isFree } = play as any;
      play.centerOf ??= middle;
      play.canMove ??= isFree;
    });
    await page.evaluate(() => {
      const { editName, editPassward } = play.Mgr.login.loginPanel!;
      editName.SetText('li');
      editPassward.SetText('secret');
    });
    await pressUntil(
      page,
      () => play.centerOf(play.Mgr.login.loginPanel!.btn1),
      () => play.Mgr.uiMgr.GetPanelByType<any>('CreateRolePanelExt')?.isVisibleInScene,
    );
    await waitUntil(page, () => {
      const figure = play.Mgr.uiMgr.GetPanelByType<any>('CreateRolePanelExt')?.modelMan;
      // In the earlier commit the figure is a single animation.
      return [figure, figure?._entranceAnimation, figure?._standingAnimation].some((part) => part?.frame);
    });
    recordTime();
    await pressUntil(
      page,
      () => play.centerOf(play.Mgr.uiMgr.GetPanelByType<any>('CreateRolePanelExt').btnCreate),
      () => play.Mgr.login.j_createRole || play.Mgr.mainPlayer,
    );
    await waitUntil(page, () => play.canMove());
    recordTime();
    await waitUntil(page, () => {
      const { oChunkMaps, nChunkWidth, nChunkHeight } = play.Mgr.sceneMap.oMapShow;
      const { x, y } = play.Mgr.mainPlayer!;
      const chunk: any = oChunkMaps.get(Math.trunc(x / nChunkWidth) * 10_000 + Math.trunc(-y / nChunkHeight));
      return chunk?.sprite;
    });
    recordTime();
  } finally {
    await context.close();
    if (game.kill('SIGINT')) await once(game, 'exit');
  }
  return times;
}

export default async function bench() {
  const parentFolder = await mkdtemp(join(tmpdir(), 'first-'));
  const clones = [await prepareClone(parentFolder, earlierCommit), await prepareClone(parentFolder, 'HEAD')];
  const browser = await launchBrowser();
  const bestTimes: number[][] = [[], []];
  for (let round = 0; round < rounds; round++)
    for (const [i, clone] of clones.entries()) {
      const times = await measureFirstStart(clone, browser);
      console.log(`${i ? 'now   ' : 'before'} ${times.map((time) => time.toFixed(1).padStart(5)).join(' ')}`);
      bestTimes[i] = times.map((time, n) => Math.min(time, bestTimes[i][n] ?? time));
    }
  await browser.close();
  await rm(parentFolder, { recursive: true, force: true });
  return ['the login is shown', 'a character is visible', 'the player can walk', 'the ground is drawn'].map(
    (name, i) => ({
      name: `first start until ${name}, compared with the commit before all pictures were drawn anew`,
      ratio: bestTimes[0][i] / bestTimes[1][i],
      goal: 1,
    }),
  );
}
