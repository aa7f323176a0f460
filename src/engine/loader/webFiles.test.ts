/*
 * Runs the download code against a real HTTP server on this machine and a test page with its own
 * folder. Each test fills `content` with what the server has, restarts the client if it needs a
 * version list or a new start, and then loads files through `WebFiles`, `LoadMgr` or `UIRes`. The
 * results are judged by the text that is read, by `requestedPaths`, which the server fills, and by
 * the logged errors. The server, the page and these records are new for each test, but
 * `GameConfig`, `UIRes` and the loaders are shared, so several tests set back what they change.
 */
import { patch } from '../../../test/patch.ts';
import '#platform/headless';
import { createHash } from 'node:crypto';
import { readdir, writeFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { deflateSync } from 'node:zlib';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { files } from '#platform/files';
import { openTestPage, type TestPage } from '../../../host/testPage.ts';
import { maxWaitMs } from '../../../test/timeouts.ts';
import { GameConfig } from '../../gameConfig';
import { audioLoader, fileLoaders } from './kinds';
import { LoadMgr, LoadPriority_Common, LoadPriority_Preload } from './loadMgr';
import { LoadType } from './resCache';
import { WebFiles } from './webFiles';

/** What the content server has, by path. */
let content: Record<string, string | Uint8Array>;
/**
 * Holds only paths below `res/`, in order of arrival. Requests for the version list, and for files
 * named by their digest, aren't counted.
 */
let requestedPaths: string[];
let server: Server;
let page: TestPage;
let frames: NodeJS.Timeout;
const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
/**
 * The first line of each logged error, so that expectations don't depend on what follows it, such
 * as a stack.
 */
const log = () => errors.mock.calls.map(([line]) => String(line).split('\n')[0]);

const versionListFile = (tree: object) => deflateSync(JSON.stringify(tree));

beforeEach(async () => {
  content = {};
  requestedPaths = [];
  errors.mockClear();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  server = createServer((request, response) => {
    // Decoding turns `/res/a%20b.txt` into the key `res/a b.txt`.
    const path = decodeURIComponent(request.url!).slice(1);
    if (path.startsWith('res/')) requestedPaths.push(path);
    // The path has been recorded just above, so in a test that requests nothing else, a `slow`
    // file gets 503 for requests 1 and 2, and 200 for the third.
    response.statusCode =
      content[path] === undefined ? 404 : path.endsWith('slow') && requestedPaths.length < 3 ? 503 : 200;
    if (path.endsWith('login')) response.setHeader('content-type', 'text/html');
    response.end(content[path] ?? '<html>an error page</html>');
  });
  // Port 0 lets the system choose a free one, so the address can be read only once the server
  // listens.
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  page = await openTestPage({ 'res/installed.txt': 'installed' });
  patch(GameConfig, {
    isWebMode: true,
    downloadPath: 'files/',
    WEB_CDN_URL: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
  });
  // Time tasks advance only when `OnFrame` is called, which this timer does in place of a game
  // loop.
  frames = setInterval(() => TimeTaskMgr.OnFrame(), 2);
});

afterEach(async () => {
  clearInterval(frames);
  // `close` alone would leave connections open that are still in use.
  server.closeAllConnections();
  server.close();
  await page.close();
});

/**
 * Reads the file only after the loader has called back. A file that couldn't be loaded gives an
 * empty text, which the tests below rely on.
 */
const loadText = (path: string) =>
  new Promise<string>((done) => WebFiles.LoadCdnFile(path, () => files.readText(path, done)));

/** Restarts the client, with what the last start left in its folder. */
async function restartClient(versions?: object): Promise<void> {
  // The list must be on the server before `InitVersion` runs. Without the argument, the server
  // keeps what it had, which may be no list at all.
  if (versions) content['updatelisthash.res'] = versionListFile(versions);
  await page.reload();
  WebFiles.InitVersion();
}

test('a missing file is downloaded once for several requests; installed files that are not in the list are used', async () => {
  content['res/a b.txt'] = 'new';
  const order: number[] = [];
  const waits = [0, 1, 2].map((i) => {
    const path = i ? 'res/a b.txt' : 'res/installed.txt';
    return new Promise<void>((done) => WebFiles.LoadCdnFile(path, () => done(void order.push(i))));
  });
  // Nothing has been awaited yet, so the installed file must have called back within the call.
  expect(order, 'at once').toEqual([0]);
  await Promise.all(waits);
  expect(order).toEqual([0, 1, 2]);
  // Requests 1 and 2 share one download, and the second of them causes the single log line
  // expected below.
  expect(requestedPaths).toEqual(['res/a b.txt']);
  expect(log()).toEqual(['dumplicate url files/res/a b.txt']);
});

test('files of a list that comes with the program are requested by their digests, and again when these change', async () => {
  GameConfig.isListInstalled = true;
  const digests = ['old', 'new'].map((text) => createHash('sha256').update(text).digest('hex'));
  for (const [i, text] of ['old', 'new'].entries()) {
    // The server has the file only under its digest and last extension, so a request for
    // `res/a.b.txt` would get 404.
    content[`${digests[i]}.txt`] = text;
    const list = versionListFile({ res: { 'a.b.txt': `3 ${digests[i]}` } });
    await writeFile(join(page.folder, 'program/contentlist.res'), list);
    await restartClient();
    expect(await loadText('res/a.b.txt')).toBe(text);
  }
  // The copy is removed so that the file must be fetched again. What arrives doesn't match the
  // digest in its name and must not be used.
  content[`${digests[1]}.txt`] = 'bad';
  files.remove('files/res/a.b.txt');
  expect(await loadText('res/a.b.txt'), 'a file with another digest').toBe('');
  GameConfig.isListInstalled = false;
});

test('a copy that a window of another version has replaced is downloaded again, and a lost list costs no copy', async () => {
  GameConfig.isListInstalled = true;
  const digest = createHash('sha256').update('own').digest('hex');
  content[`${digest}.txt`] = 'own';
  await writeFile(join(page.folder, 'program/contentlist.res'), versionListFile({ res: { 'a.txt': `3 ${digest}` } }));
  // Sounds are read in another way than other files.
  audioLoader.load = (path, _args, done, unreadable) =>
    files.readBytes(path, (bytes) => done(String(Buffer.from(bytes))), unreadable);
  const read = () =>
    new Promise<string>((done, failed) => fileLoaders[LoadType.Sound].fetch('res/a.txt', null, done, failed));
  await restartClient();
  expect(await read()).toBe('own');
  // `new` is as long as `own`, so the size of 3 in the list can't reveal the change; only the
  // content can.
  await new Promise((done) => files.write('files/res/a.txt', 'new', () => done(null)));
  expect(await read()).toBe('own');

  await new Promise<void>((done) => files.remove('files/updatelisthash.res', done));
  // With the file gone from the server, `own` can come only from the copy in the folder.
  delete content[`${digest}.txt`];
  await restartClient();
  expect(await read()).toBe('own');
  GameConfig.isListInstalled = false;
});

test('a list that comes with the program and couldn’t be read is read again for the next request', async () => {
  GameConfig.isListInstalled = true;
  const digest = createHash('sha256').update('new').digest('hex');
  content[`${digest}.txt`] = 'new';
  const texts: string[] = [];
  for (const list of ['damaged', versionListFile({ res: { 'a.txt': `3 ${digest}` } })]) {
    await writeFile(join(page.folder, 'program/contentlist.res'), list);
    // Restarts only in the first turn. In the second, the request itself must cause the list to be
    // read again.
    if (!texts.length) await restartClient();
    texts.push(await loadText('res/a.txt'));
  }
  expect(texts).toEqual(['', 'new']);
  GameConfig.isListInstalled = false;
});

test('preloaded files are downloaded one after the other, but at once when they are needed', async () => {
  const names = ['1', '2', '3', '4'].map((name) => `res/${name}`);
  for (const name of names) content[name] = name;
  await restartClient();
  WebFiles.PreloadFiles(names);
  const music = [5, 6, 7].map((name) => `res/${name}`);
  // These may wait, as the third argument tells. Then `res/7` is asked for without it and
  // overtakes `res/6`.
  for (const name of music) WebFiles.LoadCdnFile(name, () => {}, true);
  await loadText('res/7');
  // Sorted, since the three are under way together and may arrive in any order.
  expect(requestedPaths.slice(0, 3).sort()).toEqual(['res/1', 'res/5', 'res/7']);
  await vi.waitFor(() => expect(requestedPaths).toHaveLength(7), maxWaitMs);
  await loadText('res/4');
  // `res/4` has been preloaded by now, so there is no eighth request.
  expect(requestedPaths).toHaveLength(7);
  expect(log().join()).not.toContain('dumplicate');
});

test('preloading leaves the bandwidth to files that are needed now, and speeds up for a file when that is needed', async () => {
  const names = ['1', '2', '3', '4', '5'].map((name) => `res/${name}`);
  for (const name of names) content[name] = name;
  await restartClient();
  await loadText('res/installed.txt');
  // Six requests for five files: four are preloaded, and `res/4` is asked for a second time.
  let missing = names.length + 1;
  const Load = (name: string, priority: number) =>
    LoadMgr.LoadBinary(name, { bDispose: false }, priority, { complete: () => missing-- });
  for (const name of names.slice(0, 4)) Load(name, LoadPriority_Preload);
  for (const name of ['res/5', 'res/4']) Load(name, LoadPriority_Common);
  await vi.waitFor(() => expect(missing).toBe(0), maxWaitMs);
  // The second request for `res/4` finds it being fetched and ends its deferral, which leaves
  // `res/3` as the last.
  expect(requestedPaths.at(-1)).toBe('res/3');
  expect(requestedPaths).toHaveLength(5);
});

test('a picture is downloaded right after its description, or first if that is there already', async () => {
  const paths = ['a.json', 'a.png', 'b.json', 'b.png', 'c.png'].map((name) => `res/${name}`);
  for (const path of paths) content[path] = path;
  await restartClient();
  const { maxDownloads } = GameConfig;
  // One at a time.
  GameConfig.maxDownloads = 3;
  let missing = paths.length;
  for (const path of paths) WebFiles.LoadCdnFile(path, () => missing--);
  await vi.waitFor(() => expect(missing).toBe(0), maxWaitMs);
  // `a.json` starts at once. Of those that wait, `c.png` goes first, as no `c.json` has been
  // requested, while `a.png` and `b.png` each come after their descriptions.
  expect(requestedPaths).toEqual(['a.json', 'c.png', 'a.png', 'b.json', 'b.png'].map((name) => `res/${name}`));
  GameConfig.maxDownloads = maxDownloads;
});

test('a file that the server is still creating is requested until it is there, after growing pauses and a phone’s sleep', async () => {
  content['res/slow'] = 'made';
  await restartClient();
  // Takes the chance out of the pauses, so that the least total can be checked at the end.
  const random = vi.spyOn(Math, 'random').mockReturnValue(0);
  const startMs = performance.now();
  const share = () => WebFiles.DownloadedShare(['res/installed.txt', 'res/slow']);
  const before = share();
  const loading = loadText('res/slow');
  await expect.poll(() => requestedPaths.length).toBe(1);
  // From here the clock stands still five minutes ahead, as after a sleep. It is set only when the
  // first request has reached the server.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 300_000);
  expect(await loading).toBe('made');
  clock.mockRestore();
  expect([before, share()]).toEqual([0.5, 1]);
  // Two refusals and one success make three requests. The refusals aren't logged; the only error
  // is about the version list, which this server lacks.
  expect([requestedPaths.length, log()]).toEqual([3, [expect.stringContaining('updatelisthash')]]);
  // `performance.now` isn't changed by the replaced `Date.now`, so this measures the real pauses.
  expect(performance.now() - startMs).toBeGreaterThan(1000 + 2000);
  random.mockRestore();
});

test('a copy is downloaded again only if the server has another size or mark for it', async () => {
  patch(content, { 'res/size': 'old', 'res/mark': 'old', 'res/same': 'old', 'res/new': 'old' });
  // The list gives `size` no mark, and `new` a mark but size 0, which means unknown.
  await restartClient({ res: { size: 3, mark: '3 a', same: '3 a', new: '0 a' } });
  for (const path of Object.keys(content).filter((name) => name.startsWith('res/'))) await loadText(path);

  // `res/mark` keeps its length of 3, so only the change from mark a to b shows that it is new.
  patch(content, { 'res/size': 'newer', 'res/mark': 'new', 'res/new': 'whatever' });
  await restartClient({ res: { size: '5', mark: '3 b', same: '3 a', new: '8 b' } });
  requestedPaths = [];
  const now = [
    await loadText('res/size'),
    await loadText('res/mark'),
    await loadText('res/same'),
    await loadText('res/new'),
  ];
  expect(now).toEqual(['newer', 'new', 'old', 'whatever']);
  // `res/same` is missing here because its size and mark are unchanged. The files were awaited one
  // by one, which fixes the order.
  expect(requestedPaths).toEqual(['res/size', 'res/mark', 'res/new']);

  // Without a server, the copies are used, also for requests made before that is known.
  server.closeAllConnections();
  server.close();
  await restartClient();
  expect(await loadText('res/mark')).toBe('new');
  for (let i = 0; i < 3; i++) expect(await loadText('res/none')).toBe('');
  expect(WebFiles.IsUnanswered('res/none')).toBe(true);
  // Three loads have failed by now, yet the pause must not have grown beyond that of a first few
  // attempts.
  expect(WebFiles.RetryDelayMs('res/none'), 'no longer pauses after a lost connection').toBeLessThanOrEqual(2000);
});

test('an unreadable copy is downloaded again with the next request', async () => {
  content['res/ui/json/layouts.res'] = 'damaged where its server lies';
  // The value 0 gives neither a size nor a mark, so the list can't show that the file is damaged;
  // that appears only when it is unpacked.
  await restartClient({ res: { ui: { json: { 'layouts.res': 0 } } } });
  const open = () => new Promise<boolean | undefined>((done) => UIRes.LoadBundle(done));
  expect(await open(), 'the player is asked to try again').toBe(true);
  // The damaged file has been fetched twice within the one call before it gave up.
  expect(requestedPaths).toHaveLength(2);
  content['res/ui/json/layouts.res'] = deflateSync('{"a":{"type":"MUIPanel"}}');
  expect(await open()).toBe(undefined);
  expect(UIRes.uiPanelJsonMap.has('a')).toBe(true);
  await writeFile(join(page.folder, 'own/files/res/ui/json/layouts.res'), 'damaged on this machine');
  // The server's file is intact now, so the damaged copy is replaced within the call and the
  // player isn't asked.
  expect(await open()).toBe(undefined);
});

test('if the list that comes with the program can’t be read at once, the layouts are late, not missing', async () => {
  GameConfig.isListInstalled = true;
  const layouts = deflateSync('{"b":{"type":"MUIPanel"}}');
  const digest = createHash('sha256').update(layouts).digest('hex');
  content[`${digest}.res`] = layouts;
  // Size and digest are those of the compressed bytes, as they are sent, not of the JSON text.
  const list = versionListFile({ res: { ui: { json: { 'layouts.res': `${layouts.length} ${digest}` } } } });
  UIRes.viewUrls.add('tips/one');
  const late: unknown[] = [];
  for (const bytes of ['damaged', list]) {
    await writeFile(join(page.folder, 'program/contentlist.res'), bytes);
    if (!late.length) await restartClient();
    late.push(await new Promise((done) => UIRes.LoadBundle(done)));
  }
  // True asks for another attempt, and undefined means that the layouts are there.
  expect([late, UIRes.uiPanelJsonMap.has('b')]).toEqual([[true, undefined], true]);
  GameConfig.isListInstalled = false;
});

test('content without the file of all layouts has them one by one, loaded before any screen opens', async () => {
  content['res/ui/json/tips/one.json'] = '{"type":"MUIPanel"}';
  // The set is shared, and the test before has added a name to it.
  UIRes.viewUrls.clear();
  for (const url of ['tips/one', 'tips/none']) UIRes.viewUrls.add(url);
  await restartClient({ res: { ui: { json: { tips: { 'one.json': 0 } } } } });
  // `tips/none` is neither in the list nor on the server, and this must not make the whole call
  // fail.
  expect(await new Promise((done) => UIRes.LoadBundle(done))).toBe(undefined);
  expect(UIRes.uiPanelJsonMap.has('res/ui/json/tips/one.json')).toBe(true);
});

test('an error page is not stored as a file, and no path leads out of the folder', async () => {
  content['res/login'] = '<html>Please log in to this network</html>';
  // The folder `..` yields the path `../outside`, which is logged and left out, while the rest of
  // the list is still read.
  await restartClient({ '..': { outside: 3 }, res: { a: 3 } });
  const read = [];
  for (const path of ['res/missing', 'res/login', '../outside', 'res/installed.txt']) read.push(await loadText(path));
  // A 404 is an answer, so it counts towards the limit of failures. A web page in place of the
  // file isn't one, and the file may be requested again without limit.
  expect(['res/missing', 'res/login'].map(WebFiles.IsUnanswered)).toEqual([false, true]);
  expect(read).toEqual(['', '', '', 'installed']);
  expect(log()).toEqual([
    'the version list names a path outside the folder: ../outside',
    expect.stringMatching(/res\/missing {2}down error:404/),
    expect.stringMatching(/res\/login {2}down error:a web page/),
    'a file outside the download folder was asked for: ../outside',
  ]);
  // The listing is recursive and would show a folder `res` too, so not even that may have been
  // created.
  expect((await readdir(join(page.folder, 'own', 'files'), { recursive: true })).sort()).toEqual([
    'updatelisthash.res',
  ]);
});

test('a list that cannot be read changes nothing', async () => {
  content['res/a'] = 'old';
  await restartClient({ res: { a: '3 a' } });
  await loadText('res/a');
  // This page comes with status 200 and without an HTML content type, so it can be recognised only
  // by its content.
  content['updatelisthash.res'] = '<html>Please log in to this network</html>';
  await restartClient();
  requestedPaths = [];
  expect(await loadText('res/a')).toBe('old');
  // The earlier list still applies, and its mark fits the copy, so nothing is fetched.
  expect(requestedPaths).toEqual([]);
  expect(log()).toEqual([expect.stringContaining('Version Map md5 Error')]);
});
