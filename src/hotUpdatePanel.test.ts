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
import { HotUpdatePanel, project } from './hotUpdatePanel';

// Reading the fonts stops everything for a while, on a busy machine for longer than a connection waits.
measureText('听雨', '', 20);
// It answers late, too.
AssetsManager.manifestTimeout = 60;

const key = new SigningKey();
const picture = new SpriteFrame(textureFromCanvas(createCanvas(858, 26) as never));
picture.retain();
const pictures = { frame: () => picture } as unknown as BootPictures;

let folder: string;
let page: TestPage;
let content: HttpServer;
/** Stands before the content server, and answers in its own way what is named here. */
let front: Server;
let instead: Record<string, (send: (body: string) => void, cut: () => void) => void>;
let asked: string[];
let frames: NodeJS.Timeout;
let shown: string[];
const restart = vi.spyOn(director, 'restart').mockImplementation(() => {});
const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
const errorLines = () => errors.mock.calls.map(([line]) => String(line));

async function put(name: string, all: Record<string, string>): Promise<void> {
  for (const [path, text] of Object.entries(all)) {
    await mkdir(dirname(join(folder, name, path)), { recursive: true });
    await writeFile(join(folder, name, path), text);
  }
}

const own = async (path: string) =>
  (await readdir(join(page.folder, 'own', path), { recursive: true, withFileTypes: true }))
    .filter((entry) => entry.isFile() && !entry.parentPath.includes('.host'))
    .map((entry) => entry.name)
    .sort();

beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  restart.mockClear();
  errors.mockClear();
  instead = {};
  asked = [];
  shown = [];
  folder = await mkdtemp(join(tmpdir(), 'update-'));
  const first = { 'main.js': 'old', 'res/same.txt': 'same', 'res/changed.txt': 'old' };
  await put('first', first);
  await put('release', { ...first, 'main.js': 'new', 'res/changed.txt': 'new', 'res/a b.txt': 'new' });
  const newer = JSON.parse(await signedManifest(join(folder, 'first'), key));
  const installed = newer.payload.replace(/"version":"\d+/, '"version":"2001');
  page = await openTestPage({ ...first, 'project.manifest': JSON.stringify({ payload: installed }) });

  content = await contentServer(join(folder, 'release'), key);
  front = createServer((request, response) => {
    const path = decodeURIComponent(request.url!.slice(1));
    asked.push(path);
    const other = instead[path];
    if (other) {
      const cut = () => {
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
  await new Promise<void>((done) => front.listen(0, '127.0.0.1', done));
  Object.assign(GameConfig, {
    isNative: true,
    type: 3,
    storagePath: 'update/',
    GATEWAY_URL: '',
    CDN_URL: `http://127.0.0.1:${(front.address() as AddressInfo).port}/`,
    updateKey: key.published,
  });
  // Ten times as fast as the clock on the wall, for the pauses between the attempts.
  frames = setInterval(() => director.step(0.05), 5);
});

afterEach(async () => {
  vi.unstubAllGlobals();
  clearInterval(frames);
  director.scene?.destroy();
  director.scene = null;
  front.closeAllConnections();
  front.close();
  content.close();
  await page.close();
  await rm(folder, { recursive: true });
});

/** Starts the client up to the end of its update step, or to its restart. */
async function start(): Promise<'plays' | 'restarts' | 'waits'> {
  const updated = storage.getItem('HotUpdateStoragePath');
  if (updated) files.addSearchPath(updated, true);
  const finished = vi.fn();
  const panel = new HotUpdatePanel(pictures, finished);
  const text = panel._loadingText;
  const Set = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(text), 'text')!.set!;
  const Show = (words: string) => {
    shown.push(words);
    Set.call(text, words);
  };
  Object.defineProperty(text, 'text', { set: Show });
  const scene = new Scene();
  director.runScene(scene);
  scene.addChild(panel);
  const before = restart.mock.calls.length;
  return vi.waitFor(
    () => {
      if (finished.mock.calls.length) return 'plays';
      if (restart.mock.calls.length > before) return 'restarts';
      if (shown.at(-1)?.includes('点击屏幕')) return 'waits';
      throw new Error('still at it');
    },
    { timeout: maxWaitMs, interval: 5 },
  );
}

test('an update downloads the changed files, restarts the client once, and then uses the new files', async () => {
  expect([await start(), ...errorLines()]).toEqual(['restarts']);
  expect(shown).toEqual(['正在检测版本信息，请耐心等候', '资源文件下载中，请保持游戏处于打开状态']);
  expect(asked.sort()).toEqual(['main.js', 'project.manifest', 'res/a b.txt', 'res/changed.txt']);
  expect(await own('.')).toEqual(['a b.txt', 'changed.txt', 'main.js', 'project.manifest']);

  await page.reload();
  expect(await start()).toBe('plays');
  expect(shown.at(-1)).toBe('加载游戏中，请耐心等候');
  expect(project.version).toMatch(/^20[2-9]\d\.\d\d\.\d\d\.\d{6}$/);
  const { fetch } = globalThis;
  const read = async (path: string) => (await fetch(path)).text();
  expect([await read('/main.js'), await read('/res/changed.txt'), await read('/res/same.txt')]).toEqual([
    'new',
    'new',
    'same',
  ]);
  expect(restart).toHaveBeenCalledTimes(1);
  expect(errorLines()).toEqual([]);
});

test('an interrupted update tells the player, keeps complete files for the next try, and uses none before it is complete', async () => {
  instead['main.js'] = (_send, cut) => cut();
  instead['res/a b.txt'] = (send) => send('another file');
  expect(await start()).toBe('waits');
  expect(shown.slice(2)).toContain('正在重新下载失败文件');
  expect(shown.at(-1)).toBe('更新失败，请尝试切换网络再试（点击屏幕重试）');
  expect(errorLines().join('\n')).toMatch(/main\.js.*\n.*a b\.txt, the file is not the one that was announced/);
  expect(await own('.')).toEqual(['changed.txt']);
  expect(asked.filter((path) => path === 'main.js')).toHaveLength(5);
  expect(asked.filter((path) => path === 'res/changed.txt')).toHaveLength(1);

  // The next day the network is well again, and the release another one.
  instead = {};
  asked = [];
  await page.reload();
  await put('release', { 'res/changed.txt': 'old' });
  expect(await start()).toBe('restarts');
  expect(asked).not.toContain('res/changed.txt');
  expect(await readdir(join(page.folder, 'own/update/res'))).toEqual(['a b.txt']);
});

const resigned = async (change: (payload: string) => string) => {
  const { payload } = JSON.parse(await signedManifest(join(folder, 'release'), key));
  const changed = change(payload);
  return JSON.stringify({ payload: changed, signature: key.sign(changed) });
};

test.each([
  ['is a web page', () => '<html>Please log in</html>', /JSON/],
  ['was signed by somebody else', () => signedManifest(join(folder, 'release'), new SigningKey()), /vouches/],
  ['names a file outside', () => resigned((text) => text.replace('main.js', '../main.js')), /outside.*\.\.\/main\.js/],
  ['lacks a digest', () => resigned((text) => text.replace(/"[0-9a-f]{64}"/, '""')), /no digest for/],
])('a manifest that %s is logged in one line, and the installed game starts', async (_, manifest, line) => {
  const text = await manifest();
  instead['project.manifest'] = (send) => send(text);
  expect(await start()).toBe('plays');
  expect(shown.at(-1)).toBe('下载更新列表失败');
  expect(errorLines()).toEqual([expect.stringMatching(line)]);
  expect(asked).toEqual(['project.manifest']);
});

test('an update comes from the folder that its manifest names, and waits for a newer host if it needs one', async () => {
  const text = await resigned((payload) => payload.replace('{', '{"folder":"v2/","needsHost":2,'));
  instead['project.manifest'] = (send) => send(text);
  const changed = ['main.js', 'res/a b.txt', 'res/changed.txt'].map((path) => `v2/${path}`);
  for (const path of changed) instead[path] = (send) => send('new');
  GameConfig.hostVersion = 1;
  expect([await start(), shown.at(-1)]).toEqual(['waits', '新版本需要重新下载客户端（点击屏幕继续）']);
  expect(asked).toEqual(['project.manifest']);

  GameConfig.hostVersion = 2;
  expect([await start(), ...errorLines()]).toEqual(['restarts']);
  expect(asked.slice(2).sort()).toEqual(changed);
});

test('the gateway is only asked by channel software, and the game starts without a valid answer', async () => {
  const { CDN_URL } = GameConfig;
  Object.assign(GameConfig, { GATEWAY_URL: CDN_URL });
  await start();
  expect(asked).not.toContain('getAllPlatform?pf=Sorv');

  vi.stubGlobal('quick', {});
  const answers = [
    `{"state":0,"data":{"cdn":"${CDN_URL.slice(0, -1)}"},"version":{"dataresver":"v2"}}`,
    '{"state":1,"data":{"cdn":"http://127.0.0.1:1/"}}',
    'no JSON',
  ];
  for (const answer of answers) {
    Object.assign(GameConfig, { CDN_URL, GATEWAY_URL: CDN_URL });
    instead['getAllPlatform?pf=Sorv'] = (send) => send(answer);
    instead['v2/project.manifest'] = (send) => send('');
    await start();
    expect(GameConfig.CDN_URL).toBe(answer === answers[0] ? `${CDN_URL}v2/` : CDN_URL);
  }
  expect(GameConfig.WEB_CDN_URL).toBe(CDN_URL);

  HotUpdatePanel.gatewayTimeout = 0.1;
  for (const GATEWAY_URL of [CDN_URL, 'http://127.0.0.1:1/']) {
    Object.assign(GameConfig, { GATEWAY_URL });
    instead['getAllPlatform?pf=Sorv'] = () => {};
    asked = [];
    expect(await start()).toBe('plays');
    expect(asked).toContain('project.manifest');
  }
});

test('an update without a folder of its own neither writes nor deletes files', async () => {
  await page.reload();
  await new Promise<void>((done) => files.write('kept.txt', 'mine', done));
  for (const storagePath of ['', '/', '../', '.']) {
    Object.assign(GameConfig, { storagePath });
    expect(await start()).toBe('plays');
    new HotUpdatePanel(pictures, () => {}).ChangeCdn(`${GameConfig.CDN_URL}?${storagePath}`);
  }
  expect(await own('.')).toEqual(['kept.txt']);
  expect(new Set(errorLines()).size).toBe(4);
});

test.each([
  ['1.2', '1.2.1', 0],
  ['2017.08.01.070707', '2017.08.01.070708', -1],
  ['1.10', '1.9', 1],
  ['1.08', '1.8', 0],
  ['1.x', '1.2', 0],
])('comparing version %s with %s gives %i', (first, second, order) => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  expect(HotUpdatePanel.prototype.CompareVersion(first, second)).toBe(order);
});
