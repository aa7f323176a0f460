import { basename, extname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, test } from 'vitest';
import { loops } from '../art/life/loops.ts';
import { cast } from '../art/people/cast.ts';
import { allNpcs } from '../tables/people.ts';
import { catalogue } from './catalogue.ts';
import type { Files } from './files.ts';
import type { Job } from './jobs.ts';
import { loopNames } from './loopNames.ts';
import { sourcesOf } from './sources.ts';

const makeFiles = async ({ modulePath, functionName, args }: Job): Promise<Files> =>
  (await import(/* @vite-ignore */ new URL(`../${modulePath}`, import.meta.url).href))[functionName](...args);

/** For each maker, the job with the least data. Music and whole landscapes take too long for a test. */
const samples = new Map<string, Job>();
const argumentsLength = ({ args }: Job) => JSON.stringify(args).length;
for (const job of catalogue) {
  const shortestSoFar = samples.get(job.functionName);
  const isLong =
    ['loadingBackdrop', 'drawSmallMaps'].includes(job.functionName) ||
    Object.keys(job.files)[0].startsWith('res/sound/map/');
  if (!isLong && !(shortestSoFar && argumentsLength(shortestSoFar) <= argumentsLength(job)))
    samples.set(job.functionName, job);
}

/** The first bytes of files, by their name or ending. Pictures with all colours are WebP files. */
const fileSignatures: Record<string, RegExp> = {
  png: /^(\x89PNG|RIFF....WEBP)/s,
  // Systems read it.
  'icon.png': /^\x89PNG/,
  jpg: /^RIFF....WEBP/s,
  mp3: /^\xff\xfb/,
  json: /^{"/,
  res: /^\x78/,
  pex: /^\x78/,
  ttf: /^wOFF/,
  woff: /^wOFF/,
};

test('no two jobs make the same file', () => {
  const paths = catalogue.flatMap(({ files }) => Object.keys(files));
  expect(paths).toHaveLength(new Set(paths).size);
});

test.each([...samples])('%s makes files of the right type', async (_, job) => {
  const made = await makeFiles(job);
  for (const [path, file] of Object.entries(job.files)) {
    const signature = fileSignatures[basename(path)] ?? fileSignatures[extname(path).slice(1)];
    expect(Buffer.from(made[file] ?? '').toString('latin1', 0, 12), path).toMatch(signature);
  }
});

/** Finds the painters that a job's data name: ["screen/forge", "drawRing", ...]. */
function* paintersIn(data: unknown): Generator<[module: string, painter: string]> {
  if (!data || typeof data !== 'object') return;
  for (const [key, value] of Object.entries(data))
    if (key === 'draw' && Array.isArray(value)) yield [value[0], value[1]];
    else yield* paintersIn(value);
}

test('every drawing function that a job names exists', async () => {
  const missing = new Set<string>();
  for (const [module, painter] of catalogue.flatMap(({ args }) => [...paintersIn(args)])) {
    const painters = await import(/* @vite-ignore */ new URL(`../art/${module}.ts`, import.meta.url).href);
    if (typeof painters[painter] !== 'function') missing.add(`${module} ${painter}`);
  }
  expect([...missing]).toEqual([]);
});

test('every NPC has a portrait', () => {
  expect(allNpcs.filter(({ portrait }) => !(portrait in cast))).toEqual([]);
});

test('an animated figure has the same number of frames in each direction, with its feet on its position', async () => {
  const path = 'res/animation/player/1/walk/walk.json';
  const made = await makeFiles(catalogue.find(({ files }) => path in files)!);
  const walk = JSON.parse(Buffer.from(made.json).toString());
  expect(walk).toMatchObject({ mdirnum: 5, mloop: '1', minterval: 75 });
  expect(walk.frames).toHaveLength(5 * 8);
  // From the side, the lower foot is on the ground or nearly so.
  for (const { rect, offset } of walk.frames.slice(16, 24)) {
    expect(Math.abs(rect.height / 2 - offset.y)).toBeLessThan(12);
    expect(Math.abs(offset.x)).toBeLessThan(20);
  }
});

test('all animated things on maps have a job', () => {
  expect([...loopNames].sort()).toEqual(Object.keys(loops).sort());
});

test('files for a new player are made first: the ground at the start, then figures nearby, then the rest', () => {
  const order = catalogue.flatMap(({ files }) => Object.keys(files));
  const pathsInOrder = [
    'res/ui/image/other/denglu.png',
    'res/map/1001/chunks/jx_1_1.jpg',
    'res/animation/npc/1/stand/stand.png',
    'res/map/1001/chunks/jx_0_0.jpg',
    'res/animation/effect/scene/crane/stand/stand.png',
    'res/animation/monster/6/stand/stand.png',
  ];
  expect([...pathsInOrder].sort((a, b) => order.indexOf(a) - order.indexOf(b))).toEqual(pathsInOrder);
});

const mapChunkPath = 'res/map/1001/chunks/jx_0_0.jpg';
const itemIconsPath = 'res/ui/itemicon.json';

test.each([
  [
    'a sleeve',
    'art/hero/swordsman.ts',
    'res/animation/effect/ui/create/5/stand5/stand5.json',
    [itemIconsPath, mapChunkPath],
  ],
  [
    'a saddle',
    'art/beast/mounts.ts',
    'res/animation/effect/ui/roleshow/part/mounts/1/stand/stand.json',
    [itemIconsPath, mapChunkPath],
  ],
  ['a stall', 'art/ground/things/market.ts', mapChunkPath, [itemIconsPath]],
  ['a road', 'art/ground/lands/desert.ts', 'res/data/configGmData.res', [itemIconsPath, mapChunkPath]],
])('changing the source of %s makes only the files anew that show it', (_, changed, shown, others) => {
  const source = fileURLToPath(new URL(`../${changed}`, import.meta.url));
  const isRemade = (path: string) => {
    const { modulePath, loadedModules = [] } = catalogue.find(({ files }) => path in files)!;
    return sourcesOf([modulePath, ...loadedModules]).has(source);
  };
  expect([shown, ...others].filter(isRemade)).toEqual([shown]);
});
