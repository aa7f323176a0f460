/*
 * Runs the real `HotUpdatePanel` against a real content server behind a local proxy, and checks
 * what the player sees, what is requested and what ends up on disk. Before each test, fresh
 * folders, servers and settings are made, with an installed game that is older than the release.
 * `startClient` puts a panel into a scene and waits for one of three outcomes. Tests steer the
 * network through `otherAnswers` and then read `requestedPaths`, `shownTexts` and the logged
 * errors. Restarts are only counted, so a test that needs a fresh start reloads the page itself.
 */
import { patch } from '../test/patch.ts';
import '#platform/headless';
import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { createServer, get, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { createCanvas } from '@napi-rs/canvas';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { director } from '#platform/director';
import { files } from '#platform/files';
import { Scene } from '#platform/scene';
import { SpriteFrame } from '#platform/spriteFrame';
import { storage } from '#platform/storage';
import { measureText } from '#platform/text';
import { textureFromCanvas } from '#platform/texture';
import { openTestPage, type TestPage } from '../host/testPage.ts';
import { maxWaitMs } from '../test/timeouts.ts';
import { contentServer, signedManifest } from '../world/contentServer.ts';
import type { HttpServer } from '../world/httpServer.ts';
import { SigningKey } from '../world/keys.ts';
import { AssetsManager } from './assetsManager';
import type { BootPictures } from './bootPictures';
import { GameConfig } from './gameConfig';
import { HotUpdatePanel, installedGame, LookForUpdate } from './hotUpdatePanel';

// Reading the fonts blocks the process, on a busy machine for longer than a connection waits.
measureText('听雨', '', 20);
// The server can be slow for the same reason.
AssetsManager.manifestTimeoutSeconds = 60;

/**
 * Its public half becomes `updateKey` in the settings, so a manifest counts as signed only if this
 * key is among its signers.
 */
const key = new SigningKey();
/**
 * One picture serves for every frame the panel asks for; it has the size of the progress bar.
 */
const picture = new SpriteFrame(textureFromCanvas(createCanvas(858, 26) as never));
picture.retain();
const pictures = { frame: () => picture } as unknown as BootPictures;

let folder: string;
let page: TestPage;
let content: HttpServer;
/** A proxy of the content server. Paths in `otherAnswers` get another answer. */
let proxy: Server;
/**
 * Keys are decoded paths without the leading slash, but with the query. An entry may call `send`
 * for a complete answer or `cut` for a broken one; if it calls neither, the request stays open,
 * which is how a silent gateway is imitated.
 */
let otherAnswers: Record<string, (send: (body: string) => void, cut: () => void) => void>;
let requestedPaths: string[];
let frames: NodeJS.Timeout;
let shownTexts: string[];
/**
 * The real restart would end the test run's client, so the calls are only recorded.
 */
const restart = vi.spyOn(director, 'restart').mockImplementation(() => {});
const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
/**
 * The first argument of each logged error, in order. Tests compare the whole list, so an
 * unexpected error makes them fail too.
 */
const errorLines = () => errors.mock.calls.map(([line]) => String(line));

async function writeFiles(name: string, all: Record<string, string>): Promise<void> {
  for (const [path, text] of Object.entries(all)) {
    await mkdir(dirname(join(folder, name, path)), { recursive: true });
    await writeFile(join(folder, name, path), text);
  }
}

/**
 * Names of the files the client has written, without their folders: `res/a b.txt` is listed as `a
 * b.txt`. The host's own `.host` folder is left out.
 */
const updateFiles = async (path: string) =>
  (await readdir(join(page.folder, 'own', path), { recursive: true, withFileTypes: true }))
    .filter((entry) => entry.isFile() && !entry.parentPath.includes('.host'))
    .map((entry) => entry.name)
    .sort();

beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  restart.mockClear();
  errors.mockClear();
  otherAnswers = {};
  requestedPaths = [];
  shownTexts = [];
  folder = await mkdtemp(join(tmpdir(), 'update-'));
  // Against this installed state the release changes `main.js` and `res/changed.txt`, adds `res/a
  // b.txt` and keeps `res/same.txt`, so a full update fetches exactly three files. The space in
  // the new name also makes the paths need encoding.
  const first = { 'main.js': 'old', 'res/same.txt': 'same', 'res/changed.txt': 'old' };
  await writeFiles('first', first);
  await writeFiles('release', { ...first, 'main.js': 'new', 'res/changed.txt': 'new', 'res/a b.txt': 'new' });
  const newer = JSON.parse(await signedManifest(join(folder, 'first'), [key]));
  // Only the year is replaced, for example 2031.05.06.070809 becomes 2001.05.06.070809. Any
  // manifest made now is therefore newer than the installed one.
  const installed = newer.payload.replace(/"version":"\d+/, '"version":"2001');
  page = await openTestPage({ ...first, 'project.manifest': JSON.stringify({ payload: installed }) });

  content = await contentServer(join(folder, 'release'), key);
  proxy = createServer((request, response) => {
    // Decoded, so that the tests can write the plain name `res/a b.txt`.
    const path = decodeURIComponent(request.url!.slice(1));
    requestedPaths.push(path);
    const other = otherAnswers[path];
    if (other) {
      const cut = () => {
        // Announces three bytes but sends one before the connection breaks, so the client can tell
        // that the file is incomplete.
        response.writeHead(200, { 'content-length': 3 }).write('n');
        setTimeout(() => response.destroy(), 5);
      };
      other((body) => response.end(body), cut);
      return;
    }
    get(`${content.url}update${request.url}`, (answer) => {
      response.statusCode = answer.statusCode!;
      answer.pipe(response);
    });
  });
  // Port 0 lets the system pick a free port. It is known only once the proxy listens, so the
  // settings that contain it come afterwards.
  await new Promise<void>((done) => proxy.listen(0, '127.0.0.1', done));
  patch(GameConfig, {
    isNative: true,
    type: 3,
    storagePath: 'update/',
    GATEWAY_URL: '',
    CDN_URL: `http://127.0.0.1:${(proxy.address() as AddressInfo).port}/`,
    updateKey: key.published,
  });
  // Runs ten times as fast as real time, because of the pauses between attempts.
  frames = setInterval(() => director.step(0.05), 5);
});

afterEach(async () => {
  vi.unstubAllGlobals();
  // Stopped first, so that no further frame runs while the scene and the servers are taken down.
  clearInterval(frames);
  director.scene?.destroy();
  director.scene = null;
  // Requests that a test left unanswered would otherwise keep the proxy open.
  proxy.closeAllConnections();
  proxy.close();
  content.close();
  await page.close();
  await rm(folder, { recursive: true });
});

/** Starts the client up to the end of its update step, or to its restart. */
async function startClient(): Promise<'plays' | 'restarts' | 'waits'> {
  // Repeats what a real start does with the path that a finished update has stored: files in that
  // folder come before the installed ones.
  const updated = storage.getItem('HotUpdateStoragePath');
  if (updated) files.addSearchPath(updated, true);
  const finished = vi.fn();
  const panel = new HotUpdatePanel(pictures, finished);
  const text = panel._loadingText;
  // The setter of this one text is wrapped, so that every status is recorded, even one that is
  // replaced before the next poll. The original setter still runs.
  const Set = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(text), 'text')!.set!;
  const Show = (words: string) => {
    shownTexts.push(words);
    Set.call(text, words);
  };
  // Has to happen before the panel enters the scene, because entering already shows the first
  // status.
  Object.defineProperty(text, 'text', { set: Show });
  const scene = new Scene();
  director.runScene(scene);
  scene.addChild(panel);
  // The spy keeps counting over several starts in one test, so only calls beyond this number
  // belong to this start.
  const before = restart.mock.calls.length;
  return vi.waitFor(
    () => {
      if (finished.mock.calls.length) return 'plays';
      if (restart.mock.calls.length > before) return 'restarts';
      // The panel adds these words to each message that waits for a touch.
      if (shownTexts.at(-1)?.includes('点击屏幕')) return 'waits';
      throw new Error('still at it');
    },
    { timeout: maxWaitMs, interval: 5 },
  );
}

test('an update downloads the changed files and restarts once; then the client uses them', async () => {
  expect([await startClient(), ...errorLines()]).toEqual(['restarts']);
  expect(shownTexts).toEqual(['正在检测版本信息，请耐心等候', '资源文件下载中，请保持游戏处于打开状态']);
  // `res/same.txt` is missing here because its content equals the installed file.
  expect(requestedPaths.sort()).toEqual(['main.js', 'project.manifest', 'res/a b.txt', 'res/changed.txt']);
  expect(await updateFiles('.')).toEqual(['a b.txt', 'changed.txt', 'main.js', 'project.manifest']);

  // Takes the place of the restart, which is only recorded.
  await page.reload();
  expect(await startClient()).toBe('plays');
  expect(shownTexts.at(-1)).toBe('加载游戏中，请耐心等候');
  expect(installedGame.version).toMatch(/^20[2-9]\d\.\d\d\.\d\d\.\d{6}$/);
  const { fetch } = globalThis;
  const read = async (path: string) => (await fetch(path)).text();
  expect([await read('/main.js'), await read('/res/changed.txt'), await read('/res/same.txt')]).toEqual([
    'new',
    'new',
    'same',
  ]);
  // Still one: the second start found itself up to date and didn't update again.
  expect(restart).toHaveBeenCalledTimes(1);
  expect(errorLines()).toEqual([]);
});

test('an interrupted update tells the player, keeps complete files, and is not installed', async () => {
  // The two files fail in different ways: one breaks off, the other arrives whole but doesn't
  // match its digest.
  otherAnswers['main.js'] = (_send, cut) => cut();
  otherAnswers['res/a b.txt'] = (send) => send('another file');
  expect(await startClient()).toBe('waits');
  expect(shownTexts.slice(2)).toContain('正在重新下载失败文件');
  expect(shownTexts.at(-1)).toBe('更新失败，请尝试切换网络再试（点击屏幕重试）');
  expect(errorLines().join('\n')).toMatch(/main\.js.*\n.*a b\.txt, the file is not the one that was announced/);
  // Neither the failed files nor the new manifest may be here. With the manifest in place, the
  // next start would take the incomplete update for an installed one.
  expect(await updateFiles('.')).toEqual(['changed.txt']);
  // One first attempt and four repeats. The panel waits 1, 2, 3 and 4 seconds between them, which
  // is about one second of real time at the speed of these frames.
  expect(requestedPaths.filter((path) => path === 'main.js')).toHaveLength(5);
  expect(requestedPaths.filter((path) => path === 'res/changed.txt')).toHaveLength(1);

  // Later the network works again, and there is another release.
  otherAnswers = {};
  requestedPaths = [];
  await page.reload();
  // The new release returns to the installed content of this file. So it needs no download, and
  // the copy kept from the interrupted update has to go, or it would hide the installed one.
  await writeFiles('release', { 'res/changed.txt': 'old' });
  expect(await startClient()).toBe('restarts');
  expect(requestedPaths).not.toContain('res/changed.txt');
  expect(await readdir(join(page.folder, 'own/update/res'))).toEqual(['a b.txt']);
});

/**
 * Changes the manifest's payload and signs the result, so the signature is valid and only the
 * changed content can be the reason for a refusal. The unknown key signs first, which shows that
 * one matching signature among several is enough.
 */
const resigned = async (change: (payload: string) => string) => {
  const { payload } = JSON.parse(await signedManifest(join(folder, 'release'), [key]));
  const changed = change(payload);
  return JSON.stringify({ payload: changed, signatures: [new SigningKey(), key].map((one) => one.sign(changed)) });
};

test.each([
  ['is a web page', () => '<html>Please log in</html>', /JSON/],
  ['has another signature', () => signedManifest(join(folder, 'release'), [new SigningKey()]), /neither signed/],
  [
    'names a file outside the folder',
    () => resigned((text) => text.replace('main.js', '../main.js')),
    /outside.*\.\.\/main\.js/,
  ],
  ['lacks a digest', () => resigned((text) => text.replace(/"[0-9a-f]{64}"/, '""')), /no digest for/],
])('a manifest that %s is logged once, and the installed game starts', async (_, manifest, line) => {
  // Made only now, since the release folder doesn't exist yet when the table of cases is built.
  const text = await manifest();
  otherAnswers['project.manifest'] = (send) => send(text);
  expect(await startClient()).toBe('plays');
  expect(shownTexts.at(-1)).toBe('下载更新列表失败');
  expect(errorLines()).toEqual([expect.stringMatching(line)]);
  // The list isn't requested a second time, and no file of the refused release is fetched.
  expect(requestedPaths).toEqual(['project.manifest']);
});

test('an update is downloaded from the folder in its manifest, unless the host is too old for it', async () => {
  // Both fields are put at the start of the payload before signing: files are to be fetched below
  // `v2/`, and the host must have at least version 2.
  const text = await resigned((payload) => payload.replace('{', '{"folder":"v2/","needsHost":2,'));
  otherAnswers['project.manifest'] = (send) => send(text);
  const changed = ['main.js', 'res/a b.txt', 'res/changed.txt'].map((path) => `v2/${path}`);
  // The content server has no `v2/` folder, so the proxy answers instead. All three files contain
  // "new" in the release, which makes the digests match.
  for (const path of changed) otherAnswers[path] = (send) => send('new');
  GameConfig.hostVersion = 1;
  expect([await startClient(), shownTexts.at(-1)]).toEqual(['waits', '新版本需要重新下载客户端（点击屏幕继续）']);
  expect(requestedPaths).toEqual(['project.manifest']);

  GameConfig.hostVersion = 2;
  expect([await startClient(), ...errorLines()]).toEqual(['restarts']);
  // The first two requests are the manifests of the two starts.
  expect(requestedPaths.slice(2).sort()).toEqual(changed);
});

test('a running client finds a newer version, but no forged one and none for a newer host', async () => {
  const newer = await signedManifest(join(folder, 'release'), [key]);
  const { version } = JSON.parse(JSON.parse(newer).payload);
  const onFound = vi.fn();
  GameConfig.hostVersion = 1;
  // The first three must not be reported: a signature by an unknown key, a release that needs a
  // newer host, and the running version itself. Only the last is a real update.
  for (const [runningVersion, manifest] of [
    ['2001', await signedManifest(join(folder, 'release'), [new SigningKey()])],
    ['2001', await resigned((payload) => payload.replace('{', '{"needsHost":2,'))],
    [version, newer],
    ['2001', newer],
  ]) {
    // Checks the previous round. Seeing the request arrive doesn't yet prove that its answer was
    // handled, so the result is looked at one round later.
    expect(onFound).not.toHaveBeenCalled();
    installedGame.version = runningVersion;
    requestedPaths = [];
    otherAnswers['project.manifest'] = (send) => send(manifest);
    LookForUpdate(onFound);
    await vi.waitFor(() => expect(requestedPaths).toEqual(['project.manifest']), maxWaitMs);
  }
  await vi.waitFor(() => expect(onFound).toHaveBeenCalledTimes(1), maxWaitMs);
  // Otherwise the host would remove its update, if the first attempt to read the list had failed.
  expect(storage.getItem('ProvenVersion')).toBe('2001');
});

test('only clients with the software u8 ask the gateway, and start without its answer if it fails', async () => {
  const { CDN_URL } = GameConfig;
  patch(GameConfig, { GATEWAY_URL: CDN_URL });
  // Another global that isn't `u8` must not cause a request to the gateway.
  vi.stubGlobal('quick', {});
  await startClient();
  expect(requestedPaths).not.toContain('getAllPlatform?pf=Sorv');

  vi.stubGlobal('u8', {});
  // The first answer is usable; its address lacks the final slash, and it names a folder for the
  // data only. The second has a state other than 0, the third can't be parsed, and both must leave
  // the addresses as they were.
  const answers = [
    `{"state":0,"data":{"cdn":"${CDN_URL.slice(0, -1)}"},"version":{"dataresver":"v2"}}`,
    '{"state":1,"data":{"cdn":"http://127.0.0.1:1/"}}',
    'no JSON',
  ];
  for (const answer of answers) {
    // The first answer changes `CDN_URL`, so each round begins with the original.
    patch(GameConfig, { CDN_URL, GATEWAY_URL: CDN_URL });
    otherAnswers['getAllPlatform?pf=Sorv'] = (send) => send(answer);
    // An empty list can't be parsed, so the client gives up the check and starts.
    otherAnswers['v2/project.manifest'] = (send) => send('');
    await startClient();
    expect(GameConfig.CDN_URL).toBe(answer === answers[0] ? `${CDN_URL}v2/` : CDN_URL);
  }
  // Set by the first answer, which names no folder for this address: the base with its slash
  // added. The later answers left it alone.
  expect(GameConfig.WEB_CDN_URL).toBe(CDN_URL);

  HotUpdatePanel.gatewayTimeoutSeconds = 0.1;
  // The first gateway accepts the request but stays silent until the timeout; the second address
  // is expected to refuse the connection.
  for (const GATEWAY_URL of [CDN_URL, 'http://127.0.0.1:1/']) {
    patch(GameConfig, { GATEWAY_URL });
    otherAnswers['getAllPlatform?pf=Sorv'] = () => {};
    requestedPaths = [];
    // An earlier start in this test has already installed the release, so there is nothing left to
    // update.
    expect(await startClient()).toBe('plays');
    expect(requestedPaths).toContain('project.manifest');
  }
});

test('without a valid update folder nothing is written or deleted', async () => {
  await page.reload();
  // Stands for the player's other data, which would vanish if such a path were ever deleted as the
  // update folder.
  await new Promise<void>((done) => files.write('kept.txt', 'mine', done));
  for (const storagePath of ['', '/', '../', '.']) {
    patch(GameConfig, { storagePath });
    expect(await startClient()).toBe('plays');
    // The added query makes the address differ from the last one, so `ChangeCdn` does try to
    // delete the updates.
    new HotUpdatePanel(pictures, () => {}).ChangeCdn(`${GameConfig.CDN_URL}?${storagePath}`);
  }
  expect(await updateFiles('.')).toEqual(['kept.txt']);
  // One distinct message per setting, since each message quotes the setting.
  expect(new Set(errorLines()).size).toBe(4);
});

// Parts are compared as numbers, so 10 is more than 9 and 08 equals 8. A part that isn't a number,
// and extra parts of the second version, decide nothing.
test.each([
  ['1.2', '1.2.1', 0],
  ['2017.08.01.070707', '2017.08.01.070708', -1],
  ['1.10', '1.9', 1],
  ['1.08', '1.8', 0],
  ['1.x', '1.2', 0],
])('comparing version %s with %s returns %i', (first, second, order) => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // Called without a panel, which works because the method doesn't use `this`.
  expect(HotUpdatePanel.prototype.CompareVersion(first, second)).toBe(order);
});
