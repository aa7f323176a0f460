import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, readFileSync, renameSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { createInterface } from 'node:readline';
import { setTimeout as pause } from 'node:timers/promises';
import { createCanvas, ImageData, loadImage } from '@napi-rs/canvas';
import { transformSync } from 'esbuild';
import { maxWaitMs } from '../../test/timeouts.ts';
import { findLastingDifference, findVisibleDifference, measureDifference, type Picture } from './difference.ts';
import { openGallery } from './open.ts';

const outputFolder = '.build/compare';
const commitFolder = join(outputFolder, 'commit');
const pageCount = 3;
/** Smaller differences aren't shown. A thin line of 20 pixels that has moved by one makes as much. */
const minShownDifference = 1;

/** Serves the gallery of the folder that it runs in. Ends with the process that has started it, however that ends. */
const serverProgram = `
process.on('SIGINT', () => process.exit());
process.stdin.on('end', () => process.exit()).resume();
const { serveGallery } = await import('./tools/gallery/server.ts');
console.log((await serveGallery()).address);`;

async function startServer(cwd: string): Promise<{ address: string; close(): void }> {
  const options = ['--import', 'tsx', '--input-type=module', '--eval', serverProgram];
  const server = spawn(process.execPath, options, { cwd, stdio: ['pipe', 'pipe', 'inherit'] });
  const firstLine = once(createInterface(server.stdout), 'line');
  const [address] = await Promise.race([firstLine, once(server, 'exit').then(() => [])]);
  if (!address) throw new Error(`The gallery in ${resolve(cwd)} doesn't start.`);
  return { address, close: () => server.stdin.end() };
}

/** Writes the files of a commit to a folder of their own, which shares made content and, if they are equal, packages. */
function checkOut(commit: string): void {
  mkdirSync(commitFolder, { recursive: true });
  const env = { ...process.env, GIT_INDEX_FILE: resolve(commitFolder, '.index') };
  execFileSync('git', ['read-tree', `${commit}^{commit}`], { env, stdio: 'inherit' });
  execFileSync('git', ['checkout-index', '--all', `--prefix=${commitFolder}/`], { env, stdio: 'inherit' });
  const share = (path: string) => symlinkSync(resolve(path), join(commitFolder, path), 'junction');
  mkdirSync('.build/content', { recursive: true });
  mkdirSync(join(commitFolder, '.build'));
  share('.build/content');
  const [now, before] = ['.', commitFolder].map((folder) => readFileSync(join(folder, 'package-lock.json'), 'utf8'));
  if (now === before) share('node_modules');
  else
    execFileSync(process.execPath, ['--eval', "import('./tools/install.mjs').then(({ install }) => install())"], {
      cwd: commitFolder,
      stdio: 'inherit',
    });
}

type Photos = Map<string, Buffer>;

/**
 * Photographs those entries of a folder's gallery that are wanted. An entry shows what others on its page have left
 * behind, so page and clock depend on its place in `order` (by default, all entries of the gallery).
 */
async function photograph(
  folder: string,
  viewport: { width: number; height: number } | undefined,
  isWanted: (name: string) => boolean,
  order?: readonly string[],
): Promise<{ names: string[]; photos: Photos }> {
  const { code } = transformSync(readFileSync(new URL('photo.page.ts', import.meta.url), 'utf8'), {
    loader: 'ts',
    format: 'iife',
  });
  const gallery = await openGallery(viewport, { pages: pageCount, server: startServer(folder), initScript: code });
  // Asking every page loads all entries there, which would take time off the clock later.
  const [names]: string[][] = await Promise.all(gallery.asks.map((ask) => ask('entryNames')));
  const photos: Photos = new Map();
  console.log(`Photographing ${names.filter(isWanted).length} entries in ${folder} …`);
  await Promise.all(
    gallery.pages.map(async (page, pageIndex) => {
      const devTools = await page.context().newCDPSession(page);
      for (const [i, name] of (order ?? names).entries()) {
        if (i % pageCount !== pageIndex || !isWanted(name) || !names.includes(name)) continue;
        const shown = page.evaluate(`photos.show(${JSON.stringify(name)}, ${i})`).then(() => null);
        const fault = await Promise.race([shown, pause(maxWaitMs, 'late')]).catch((error) => error.message);
        const loadingNames = fault === 'late' ? await page.evaluate('photos.loadingNames().join()') : '';
        if (fault) console.error(`${name} in ${folder}: ${loadingNames ? `still loading ${loadingNames}` : fault}`);
        else {
          const options = { format: 'png', optimizeForSpeed: true } as const;
          photos.set(name, Buffer.from((await devTools.send('Page.captureScreenshot', options)).data, 'base64'));
        }
      }
    }),
  );
  await gallery.close();
  return { names, photos };
}

async function readPicture(png: Buffer): Promise<Picture> {
  const image = await loadImage(png);
  const context = createCanvas(image.width, image.height).getContext('2d');
  context.drawImage(image, 0, 0);
  return context.getImageData(0, 0, image.width, image.height);
}

/** Draws the two pictures side by side, and at the right the second one in grey with its differences in red. */
function drawPair(before: Picture, now: Picture, difference: Float32Array): Promise<Buffer> {
  const { width, height } = now;
  const marked = new ImageData(width, height);
  for (const [i, value] of difference.entries()) {
    const grey = 160 + (now.data[i * 4] + now.data[i * 4 + 1] + now.data[i * 4 + 2]) / 10;
    marked.data.set(value ? [230, 0, 60, 255] : [grey, grey, grey, 255], i * 4);
  }
  const canvas = createCanvas(width * 3, height);
  const context = canvas.getContext('2d');
  for (const [i, picture] of [before, now, marked].entries())
    context.putImageData(new ImageData(new Uint8ClampedArray(picture.data), width, height), i * width, 0);
  return canvas.encode('png');
}

/** The file of an entry's pair, which begins with its rank. */
const fileOf = (name: string, rank = 0): string =>
  join(outputFolder, `${String(rank).padStart(3, '0')}-${name.replaceAll('/', '-')}.png`);

/** Shows all pairs in one page. The earlier picture changes to the present one under the mouse. */
const overviewOf = (files: readonly string[]): string => `<!doctype html><meta charset="utf-8"><style>
body { overflow-x: hidden }
img { clip-path: inset(0 66.667% 0 0) }
img:hover { clip-path: inset(0 33.333%); transform: translateX(-33.333%) }</style>
${files.map((file) => `<p><a href="${file}">${file}</a><br><img src="${file}">`).join('\n')}`;

/**
 * Photographs the gallery at a commit and now, and saves the pairs that differ, the greatest difference first. What
 * also differs between two photos of the commit isn't counted.
 */
export async function compareWith(
  commit: string,
  nameFilters: readonly string[],
  viewport: { width: number; height: number } | undefined,
): Promise<void> {
  rmSync(outputFolder, { recursive: true, force: true });
  process.on('exit', () => rmSync(commitFolder, { recursive: true, force: true, maxRetries: 5 }));
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => process.exit(1));
  checkOut(commit);

  const matches = (name: string, word: string) => name === word || name.startsWith(`${word}/`);
  const isChosen = (name: string) => !nameFilters.length || nameFilters.some((word) => matches(name, word));
  const before = await photograph(commitFolder, viewport, isChosen);
  const now = await photograph('.', viewport, isChosen, before.names);
  const unknown = nameFilters.filter((word) => ![...before.names, ...now.names].some((name) => matches(name, word)));
  if (unknown.length) throw new Error(`the gallery has no ${unknown.join(', ')}`);
  const readPair = (name: string, [earlier, present]: [Photos, Photos]) =>
    Promise.all([readPicture(earlier.get(name)!), readPicture(present.get(name)!)]);
  const differingNames = new Set<string>();
  for (const [name, photo] of now.photos) {
    const earlierPhoto = before.photos.get(name);
    if (!earlierPhoto || earlierPhoto.equals(photo)) continue;
    const difference = findVisibleDifference(...(await readPair(name, [before.photos, now.photos])));
    if (measureDifference(difference) >= minShownDifference) differingNames.add(name);
  }

  const sizes = new Map<string, number>();
  if (differingNames.size) {
    const isDiffering = (name: string) => differingNames.has(name);
    const beforeAgain = await photograph(commitFolder, viewport, isDiffering, before.names);
    const nowAgain = await photograph('.', viewport, isDiffering, before.names);
    for (const name of differingNames) {
      // A photo that is missing has been reported.
      if (!beforeAgain.photos.has(name) || !nowAgain.photos.has(name)) continue;
      const pair = await readPair(name, [before.photos, now.photos]);
      const difference = findLastingDifference(pair, await readPair(name, [beforeAgain.photos, nowAgain.photos]));
      const size = measureDifference(difference);
      if (size < minShownDifference) continue;
      sizes.set(name, size);
      writeFileSync(fileOf(name), await drawPair(...pair, difference));
    }
  }

  const ranking = [...sizes].sort(([, a], [, b]) => b - a);
  const files = ranking.map(([name, size], i) => {
    const path = fileOf(name, i + 1);
    renameSync(fileOf(name), path);
    console.log(`${size.toFixed(0).padStart(7)}  ${path}`);
    return basename(path);
  });
  if (files.length) writeFileSync(join(outputFolder, 'index.html'), overviewOf(files));
  const isMissingIn = (names: readonly string[]) => (name: string) => isChosen(name) && !names.includes(name);
  for (const name of now.names.filter(isMissingIn(before.names))) console.log(`    new  ${name}`);
  for (const name of before.names.filter(isMissingIn(now.names))) console.log(`   gone  ${name}`);
  const count = `${files.length} of ${now.photos.size} entries differ`;
  console.log(files.length ? `${count}: ${join(outputFolder, 'index.html')}` : `${count}.`);
}
