/*
 * Tests `LoadMgr` through its public requests, against a small test page that serves the files. A
 * test makes requests, waits until no load is running, and compares the names logged by callbacks,
 * the urls fetched and the error lines. The logs are emptied before each test, but `LoadMgr`, its
 * cache and the known descriptions live on from one test to the next, so the order of the tests
 * and the files they use matter.
 */
import '#platform/headless';
import { createCanvas, loadImage } from '@napi-rs/canvas';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import { files } from '#platform/files';
import { Sprite } from '#platform/sprite';
import { frameCache, type SpriteFrame } from '#platform/spriteFrame';
import { Texture } from '#platform/texture';
import { openTestPage, type TestPage } from '../../../host/testPage.ts';
import { maxWaitMs } from '../../../test/timeouts.ts';
import { animCfgMap } from './kinds';
import type { LoadArgs } from './loadCell';
import {
  LoadMgr,
  LoadPriority_Common,
  LoadPriority_OutOfView,
  LoadPriority_Preload,
  LoadPriority_Prior,
} from './loadMgr';
import { WebFiles } from './webFiles';

const picture = createCanvas(8, 8).toBuffer('image/png');
const frameRecord = (name: string) => ({
  name,
  rect: { x: 0, y: 0, width: 4, height: 4 },
  rotated: false,
  offset: { x: 0, y: 0 },
  sourceSize: { width: 4, height: 4 },
});
/**
 * The third record repeats the name `a.png`. An atlas keeps the first record of a name and so has
 * two frames, while an action keeps all three.
 */
const atlas = JSON.stringify({
  frames: [frameRecord('a.png'), frameRecord('b.png'), { ...frameRecord('a.png'), rotated: true }],
});

/**
 * `alone` is missing here on purpose: it has a description but no picture.
 */
const pictures = ['1', '2', 'walk', 'ui', 'pair', 'broken'].map((name) => [`res/${name}.png`, picture]);
let page: TestPage;
const fetched: string[] = [];

beforeAll(async () => {
  page = await openTestPage({
    ...Object.fromEntries(pictures),
    'res/walk.json': atlas,
    'res/ui.json': atlas,
    'res/pair.json': atlas,
    'res/broken.json': '{"frames":[null]}',
    'res/alone.json': atlas,
    'res/page.png': '<html>404</html>',
    'res/table.res': 'rows',
    'res/late.res': 'rows',
  });
  // Taken before the stub is set, since the stub would otherwise call itself without end.
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', (url: string) => {
    fetched.push(url.slice('/res/'.length));
    return fetch(url);
  });
  // Decodes with the canvas library. The page served as `page.png` is no picture, so it fails here
  // and not when it is fetched.
  vi.stubGlobal('createImageBitmap', async (blob: Blob) => loadImage(Buffer.from(await blob.arrayBuffer())));
});
afterAll(() => page.close());

const callbackLog: string[] = [];
const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
/**
 * The first line of each logged error, without the stack that may follow.
 */
const lines = () => errors.mock.calls.map(([line]) => String(line).split('\n')[0]);
beforeEach(() => {
  // Emptied in place, because the callbacks and the `fetch` stub hold on to these same arrays.
  callbackLog.length = fetched.length = 0;
  errors.mockClear();
});

const CreateOwner = () => ({ bDispose: false });
/** Callbacks that push the name to `callbackLog`. */
const LogCallbacks = (name: string): LoadArgs => ({
  complete: () => callbackLog.push(name),
  error: () => callbackLog.push(`${name} failed`),
});
/**
 * Waits for running loads only. Requests held back by a pause don't count, which the last test
 * relies on.
 */
const allEnded = () => vi.waitFor(() => expect(LoadMgr._iCurLoadCount).toBe(0), { interval: 5, timeout: maxWaitMs });

test('several requests for a url share one fetch, the most urgent first; later ones call back at once', async () => {
  const queued = CreateOwner();
  // Starts at once, as nothing else is loading, so it comes first in spite of its low priority.
  // The requests after it wait for the same url and are sorted.
  LoadMgr.LoadImage('res/1.png', CreateOwner(), LoadPriority_Preload, LogCallbacks('first'));
  LoadMgr.LoadImage('res/1.png', CreateOwner(), LoadPriority_Preload, LogCallbacks('preload'));
  LoadMgr.LoadImage('res/1.png', CreateOwner(), 7, LogCallbacks('other'));
  LoadMgr.LoadImage('res/1.png', CreateOwner(), LoadPriority_Common, LogCallbacks('common'));
  LoadMgr.LoadImage('res/1.png', CreateOwner(), LoadPriority_Prior, LogCallbacks('prior'));
  LoadMgr.LoadImage('res/1.png', queued, LoadPriority_Prior, LogCallbacks('disposed'));
  // Taken back before the load ends, so neither of its callbacks is called. The request named
  // `disposed` is dropped as well, because its owner is gone by then.
  const waiting = LoadMgr.LoadImage('res/1.png', CreateOwner(), LoadPriority_Prior, LogCallbacks('taken back'));
  LoadMgr.LoadImage('res/2.png', CreateOwner(), LoadPriority_Preload, LogCallbacks('free'));
  queued.bDispose = true;
  expect([LoadMgr.Unload(waiting), LoadMgr.Unload(null)]).toEqual([true, false]);
  expect(callbackLog).toEqual([]);
  await allEnded();
  // `free` has a url of its own and may end at any point among the others, so its place isn't
  // checked.
  expect(callbackLog.filter((name) => name !== 'free')).toEqual(['first', 'prior', 'common', 'preload', 'other']);
  expect(callbackLog).toContain('free');
  expect(fetched.sort()).toEqual(['1.png', '2.png']);

  const seen: unknown[] = [];
  const owner = { ...CreateOwner(), complete: (...data: unknown[]) => seen.push(data.slice(1)) };
  for (const completeParam of [0, null])
    LoadMgr.LoadImage('res/1.png', owner, LoadPriority_Common, { complete: owner.complete, completeParam });
  // There is no wait before this check: a cached picture calls back within the request. The
  // parameter 0 is passed on, whereas null counts as no parameter.
  expect(seen).toEqual([[0], []]);
});

// The cases fail at different stages. `page.png` exists but can't be decoded. The frames of
// `broken` are `[null]`, which passes the check for an array and throws only when the frames are
// made, so the picture is blamed and not the description.
test.each([
  ['LoadImage', 'none.png', 'Error LoadImage!'],
  ['LoadImage', 'page.png', 'Error LoadImage!'],
  ['LoadBinary', 'none.res', 'Error LoadBinary!'],
  ['LoadAnimation', 'none', 'Error LoadAnimationTxt!'],
  ['LoadAnimation', 'alone', 'Error LoadAnimationImg!'],
  ['LoadTexture', 'broken', 'Error LoadTextureImg!'],
] as const)('%s of %s fails in one line, four times; then it is refused', async (kind, name, line) => {
  const url = `res/${name}`;
  for (let i = 0; i < 5; i++) {
    LoadMgr[kind](url, CreateOwner(), LoadPriority_Common, {
      error() {
        callbackLog.push('failed');
        throw new Error('a callback of its own');
      },
    });
    // The fifth is refused within its call.
    if (i < 4) await allEnded();
  }
  expect(callbackLog).toHaveLength(5);
  // The errors thrown by the callback are logged too, under another beginning. Four failures and
  // one refusal remain.
  const own = lines().filter((text) => text.startsWith('Error'));
  expect(own).toHaveLength(5);
  expect(own[0]).toContain(`${line} URL:${url}`);
  expect(own[4]).toMatch(/ Limit! URL:/);
  // A url that stayed in this list would block later requests for it, even though each callback
  // here threw.
  expect(LoadMgr._loadingList).toEqual([]);
});

test('without an answer, requests never reach the limit; those without `error` are repeated together until they succeed', async () => {
  // Together these two make the existing file look missing because the server is silent.
  const late = vi.spyOn(WebFiles, 'IsUnanswered').mockReturnValue(true);
  const missing = vi.spyOn(files, 'exists').mockReturnValue(false);
  // Six rounds are more than the four failures after which a url is refused in the test above.
  for (let i = 0; i < 6; i++) {
    LoadMgr.LoadBinary('res/table.res', null, LoadPriority_Common, LogCallbacks('told'));
    await allEnded();
  }
  missing.mockClear();
  const gone = CreateOwner();
  // Without `error`, `IsRetryWanted` is true by default as long as the owner lives.
  for (const owner of [gone, CreateOwner(), CreateOwner()])
    LoadMgr.LoadBinary('res/table.res', owner, LoadPriority_Common, { complete: () => callbackLog.push('patient') });
  const NextAttempt = () => {
    TimerUtil.OnFrame(3);
    return allEnded();
  };
  await NextAttempt();
  // Three requests cause two lookups and not one for each request and attempt, so they are
  // repeated as one.
  expect(missing).toHaveBeenCalledTimes(2);
  missing.mockRestore();
  late.mockRestore();
  // Its request must drop out of the next attempt, which leaves two calls of `patient`.
  gone.bDispose = true;
  expect(callbackLog.splice(0)).toEqual(Array(6).fill('told failed'));
  await NextAttempt();
  expect(callbackLog).toEqual(['patient', 'patient']);
  expect(lines().join()).not.toContain('Limit');
});

test('an atlas without living owners is released, but its texture stays while a sprite shows it', async () => {
  let now = ToolBase.GetTimer();
  // The clock stands still except in `Sweep`, so the limit can be checked to the second.
  vi.spyOn(ToolBase, 'GetTimer').mockImplementation(() => now);
  const Sweep = (seconds: number) => {
    now += seconds * 1000;
    LoadMgr._resCache.ReleaseUnused();
  };
  const [first, second] = [CreateOwner(), CreateOwner()];
  const sprite = new Sprite();
  const Load = (owner: object, args: LoadArgs = {}) =>
    LoadMgr.LoadTexture('res/ui', owner, LoadPriority_Common, { keyName: 'sample', ...args });
  Load(first, {
    complete(frames: Record<string, SpriteFrame>) {
      expect(Object.keys(frames)).toEqual(['a.png', 'b.png']);
      sprite.frame = frames['a.png'];
    },
  });
  Load(second);
  await allEnded();
  const { texture, rotated } = frameCache.get('sample/a.png')!;
  expect(rotated).toBe(false);

  first.bDispose = true;
  // 100 seconds pass, but the second owner still lives. Once it is disposed, the atlas survives a
  // sweep after 30 seconds and goes with the one after 31.
  for (let i = 0; i < 20; i++) Sweep(5);
  expect(frameCache.get('sample/b.png')).not.toBeNull();
  second.bDispose = true;
  Sweep(30);
  expect(frameCache.get('sample/b.png')).not.toBeNull();
  Sweep(1);
  expect(frameCache.get('sample/b.png')).toBeNull();
  // The sprite still holds the texture through its frame, so releasing the atlas doesn't destroy
  // it.
  expect(texture.destroyed).toBe(false);
  sprite.destroy();
  expect(texture.destroyed).toBe(true);
  // Later tests would otherwise run with a clock that never moves.
  vi.mocked(ToolBase.GetTimer).mockRestore();
});

test('an action that is loaded again fetches only its picture', async () => {
  const owner = CreateOwner();
  const Load = () => LoadMgr.LoadAnimation('res/walk', owner, LoadPriority_Common, LogCallbacks('walk'));
  Load();
  await allEnded();
  LoadMgr.ReleaseCacheRes('res/walk', owner);
  Load();
  await allEnded();
  expect(fetched).toEqual(['walk.json', 'walk.png', 'walk.png']);
  expect(animCfgMap.get('res/walk')?.frames).toHaveLength(3);
});

test('an atlas that is loaded again fetches only its picture', async () => {
  for (let i = 0; i < 2; i++) {
    LoadMgr.ReleaseAllCacheRes();
    // Emptied in each round, so that the check sees the second one alone.
    fetched.length = 0;
    LoadMgr.LoadTexture('res/ui', null, LoadPriority_Common, { keyName: 'sample' });
    await allEnded();
  }
  expect(fetched).toEqual(['ui.png']);
});

test('a picture is fetched while its description is still being read', async () => {
  const { readText } = files;
  let ReadDescription = () => {};
  // Holds back the reading of the description, and its fetch with it, until `ReadDescription` is
  // called. If the picture waited for the description, the wait below would time out.
  const read = vi.spyOn(files, 'readText').mockImplementationOnce((path, done) => {
    ReadDescription = () => readText(path, done);
  });
  LoadMgr.LoadTexture('res/pair', null, LoadPriority_Common, { keyName: 'pair', ...LogCallbacks('loaded') });
  await vi.waitFor(() => expect(fetched).toEqual(['pair.png']), maxWaitMs);
  ReadDescription();
  await allEnded();
  expect(callbackLog).toEqual(['loaded']);
  read.mockRestore();
});

test('a picture that is not cached is destroyed with its sprite', async () => {
  // Cached pictures would answer the requests without a new texture, and the counts below would be
  // wrong.
  LoadMgr.ReleaseAllCacheRes();
  const before = Texture.count;
  const sprite = new Sprite();
  LoadMgr.LoadAnimation('res/walk', null, LoadPriority_Common, {
    cache: false,
    complete: ({ frames }) => (sprite.frame = frames[0]),
  });
  LoadMgr.LoadImage('res/2.png', null, LoadPriority_Common, { cache: false });
  await allEnded();
  // Two textures were made. The sprite retains that of `walk`; nobody retains `2.png`, so it is
  // destroyed as soon as its callback has returned.
  expect(Texture.count).toBe(before + 1);
  sprite.destroy();
  expect(Texture.count).toBe(before);
});

test('a list is complete, with an empty place for a file that failed', async () => {
  const progress: unknown[] = [];
  let all: unknown[] = [];
  const args: LoadArgs = {
    ...LogCallbacks('list'),
    progress: (data, index, total, done) => progress.push([!!data, index, total, done]),
    complete: (list) => (all = list),
  };
  // The last item has no `src`, so its path is put together from name and lower-case type:
  // `res/table.res`, the same file as the first.
  LoadMgr.LoadBulk(['res/table.res', 'res/gone.res', { type: 'RES', name: 'res/table' }], CreateOwner(), 1, args);
  await allEnded();
  expect(all.map((bytes) => bytes && Buffer.from(bytes as Uint8Array).toString())).toEqual(['rows', undefined, 'rows']);
  // `error` is called once for the list, in addition to `complete`. The failed file counts in the
  // progress as well, which therefore reaches 3.
  expect(callbackLog).toEqual(['list failed']);
  expect(progress.map((each) => (each as unknown[])[3])).toEqual([1, 2, 3]);
});

test('what is out of view and preloading pause while the player waits, except for sounds', async () => {
  // `1.png` and `2.png` must not be cached at this point, or they would call back at once in spite
  // of the pause. The earlier calls of `ReleaseAllCacheRes` see to that.
  LoadMgr.PausePreload(true);
  for (const [load, url, priority] of [
    ['LoadBinary', 'late.res', LoadPriority_Preload],
    ['LoadSound', 'none.mp3', LoadPriority_Preload],
    ['LoadAnimation', 'walk', LoadPriority_Common],
    ['LoadImage', '1.png', LoadPriority_OutOfView],
    ['LoadImage', '1.png', LoadPriority_OutOfView],
    ['LoadImage', '2.png', LoadPriority_OutOfView],
  ] as const)
    LoadMgr[load](`res/${url}`, CreateOwner(), priority, LogCallbacks(url));
  await allEnded();
  expect(callbackLog.sort()).toEqual(['none.mp3 failed', 'walk']);
  // Frees both waiting requests for this url while the pause goes on; `2.png` and `late.res` still
  // wait.
  LoadMgr.LoadIntoView('res/1.png');
  await allEnded();
  expect(callbackLog.slice(2)).toEqual(['1.png', '1.png']);
  LoadMgr.PausePreload(false);
  await allEnded();
  expect(callbackLog.slice(4).sort()).toEqual(['2.png', 'late.res']);
});
