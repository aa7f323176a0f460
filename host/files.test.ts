import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { readFile, symlink, writeFile } from 'node:fs/promises';
import { createServer, type RequestListener, type Server } from 'node:http';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { download } from '#platform/download';
import { files } from '#platform/files';
import { httpGet, httpPost } from '#platform/http';
import { storage } from '#platform/storage';
import { maxWaitMs } from '../test/timeouts.ts';
import { Storage } from './storage.ts';
import { openTestPage, type TestPage } from './testPage.ts';
import { WritableRoot } from './writableRoot.ts';

let page: TestPage;
let writableFolder: string;
beforeAll(async () => {
  page = await openTestPage({ 'res/installed.txt': 'as installed', 'res/both.txt': 'as installed' });
  writableFolder = join(page.folder, 'own');
});
afterAll(() => page.close());

/** A promise of the value that a function with callbacks passes on. */
const promiseOf = <T>(start: (done: (value: T) => void, fail: (reason: string) => void) => void) =>
  new Promise<T>((done, failed) => start(done, (reason) => failed(new Error(reason))));
const write = (path: string, text: string) => promiseOf<void>((done, fail) => files.write(path, text, done, fail));
const read = (path: string) => promiseOf<string>((done) => files.readText(path, done));

test("no path leads out of the writable folder, and the folder itself can't be deleted", async () => {
  await writeFile(join(page.folder, 'outside.txt'), 'not yours');
  await symlink(page.folder, join(writableFolder, 'way-out'));
  const outside = [
    '',
    '.',
    '..',
    '/',
    '../outside.txt',
    'a/../../outside.txt',
    'a/../..',
    join(page.folder, 'outside.txt'),
    '..\\outside.txt',
    'C:\\outside.txt',
    'a\0.txt',
    'a\nb.txt',
    'way-out/outside.txt',
    'way-out',
    '.host/storage.json',
    './.host/storage.json',
    '.HOST/storage.json',
  ];
  const root = await WritableRoot.open(writableFolder);
  for (const path of outside) {
    await expect(root.resolvePath(path), path).rejects.toThrow('outside the folder');
    await expect(write(path, 'mine'), path).rejects.toThrow('outside the folder');
    await expect(
      promiseOf<void>((done, fail) => files.remove(path, done, fail)),
      path,
    ).rejects.toThrow('outside the folder');
    const answer = await fetch(`/-/files/${encodeURIComponent(path)}`);
    expect(answer.ok, path).toBe(false);
  }
  expect((await fetch('/%2e%2e%2foutside.txt')).status).toBe(404);
  expect(await readFile(join(page.folder, 'outside.txt'), 'utf8')).toBe('not yours');
  expect(existsSync(writableFolder)).toBe(true);
});

test('files are found along the search paths, by functions and by web address', async () => {
  await write('update//res/both.txt', 'updated');
  await write('update/res/中文 #1.txt', 'new');
  expect(files.size('res/both.txt')).toBe(12);
  files.addSearchPath('update/', true);
  expect(files.findWritten('res/both.txt')).toBe('update/res/both.txt');
  expect([files.size('res/both.txt'), files.size('res/installed.txt'), files.size('res/none.txt')]).toEqual([
    7, 12, -1,
  ]);
  expect(await read('res/both.txt')).toBe('updated');
  expect(await read('res/中文 #1.txt')).toBe('new');
  expect(await read('res/installed.txt')).toBe('as installed');
  expect(await read('res/none.txt')).toBe('');
  const answer = await fetch('/res/both.txt');
  expect(await answer.text()).toBe('updated');
  expect(answer.headers.get('cache-control')).toBe('no-store');
  expect((await fetch('/res/none.txt')).status).toBe(404);
  expect((await fetch('/')).headers.get('content-type')).toBe('text/html; charset=utf-8');

  await promiseOf<void>((done) => files.removeFolder('update/', done));
  expect(await read('res/both.txt')).toBe('as installed');
});

test('changes are made in the order of their calls', async () => {
  files.write('order/a.txt', 'first');
  files.write('order/a.txt', 'second');
  files.write('order/b.txt', 'gone');
  files.remove('order/b.txt');
  await write('order/c.txt', 'last');
  expect(await readFile(join(writableFolder, 'order/a.txt'), 'utf8')).toBe('second');
  expect([files.writtenSize('order/a.txt'), files.writtenSize('order/b.txt')]).toEqual([6, -1]);
  expect(existsSync(join(writableFolder, 'order/b.txt'))).toBe(false);
});

test('a merge replaces files of the same name and keeps the others', async () => {
  await write('new/deep/a.txt', 'newer');
  await write('old/deep/a.txt', 'old');
  await write('old/kept.txt', 'kept');
  await promiseOf<void>((done, fail) => files.merge('new', 'old', done, fail));
  expect(await readFile(join(writableFolder, 'old/deep/a.txt'), 'utf8')).toBe('newer');
  expect(await readFile(join(writableFolder, 'old/kept.txt'), 'utf8')).toBe('kept');
  expect([files.writtenSize('old/deep/a.txt'), files.writtenSize('new/deep/a.txt')]).toEqual([5, -1]);
  for (const [from, into] of [
    ['old', 'old'],
    ['old', 'old/deep'],
    ['old/deep', 'old'],
    ['nothing', 'old'],
  ])
    await expect(promiseOf<void>((done, fail) => files.merge(from, into, done, fail))).rejects.toThrow();
  expect(await readFile(join(writableFolder, 'old/kept.txt'), 'utf8')).toBe('kept');
});

test('stored values survive a reload of the page and a restart of the host', async () => {
  storage.setItem('name', '{"听雨": "\n"}');
  storage.setItem('gone', 'x');
  storage.removeItem('gone');
  for (let i = 0; i < 50; i++) storage.setItem('count', String(i));
  await promiseOf<void>((done) => storage.flush(done));
  const { values } = await Storage.open(await WritableRoot.open(writableFolder));
  expect(values).toEqual({ name: '{"听雨": "\n"}', count: '49' });
  await page.reload();
  expect([storage.getItem('name'), storage.getItem('gone')]).toEqual(['{"听雨": "\n"}', null]);
});

async function withServer(answer: RequestListener, use: (url: string) => Promise<void>): Promise<void> {
  const server: Server = createServer(answer);
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  try {
    await use(`http://127.0.0.1:${(server.address() as { port: number }).port}`);
  } finally {
    server.closeAllConnections();
    server.close();
  }
}

test('a download becomes a file only when it is complete and has the right digest', async () => {
  const digest = '2cf24dba5fb0a30e26e83b2ac5b9e29e1b161e5c1fa7425e73043362938b9824';
  await withServer(
    (request, response) => {
      if (request.url === '/good') response.end('hello');
      else if (request.url === '/missing') response.writeHead(404).end('an error page');
      else if (request.url === '/silent') response.writeHead(200, { 'content-length': 10 }).write('12345');
      else {
        response.writeHead(200, { 'content-length': 10 }).write('12345');
        setTimeout(() => response.destroy(), 20);
      }
    },
    async (url) => {
      const get = (from: string, path: string, options = {}) =>
        promiseOf<number>((done, fail) => download(url + from, path, { done, fail, ...options }));
      expect(await get('/good', 'got/good.txt', { digest })).toBe(5);
      expect(files.writtenSize('got/good.txt')).toBe(5);
      expect(await get('/missing', 'got/good.txt', { digest }), 'not asked for again').toBe(5);
      expect(await readFile(join(writableFolder, 'got/good.txt'), 'utf8')).toBe('hello');
      await expect(get('/missing', 'got/missing.txt')).rejects.toThrow('404');
      await expect(get('/short', 'got/short.txt')).rejects.toThrow();
      await expect(get('/silent', 'got/silent.txt', { timeout: 0.2 })).rejects.toThrow('timeout');
      await expect(get('/good', 'got/altered.txt', { digest: '00' })).rejects.toThrow('announced');
      await expect(get('/good', '../good.txt')).rejects.toThrow('outside the folder');
      // What was there before stays until its successor is whole.
      await expect(get('/short', 'got/good.txt')).rejects.toThrow();
      expect(await readFile(join(writableFolder, 'got/good.txt'), 'utf8')).toBe('hello');
      const root = await (await WritableRoot.open(writableFolder)).fileSizes();
      expect(Object.keys(root).filter((path) => path.startsWith('got/'))).toEqual(['got/good.txt']);
    },
  );
  await expect(
    promiseOf<number>((done, fail) => download('file:///etc/hostname', 'got/x', { done, fail })),
  ).rejects.toThrow('no web address');
});

test("a file that was damaged during the download or later isn't served", async () => {
  const digest = `sha-256=:${createHash('sha256').update('hello').digest('base64')}:`;
  let sent = 'hullo';
  await withServer(
    (_, response) => response.setHeader('repr-digest', digest).end(sent),
    async (url) => {
      const get = () => promiseOf<number>((done, fail) => download(url, 'whole/a.txt', { done, fail }));
      await expect(get()).rejects.toThrow('announced');
      sent = 'hello';
      const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
      for (const damage of ['hullo', '', '\0'.repeat(5)]) {
        await get();
        expect(await (await fetch('/-/files/whole/a.txt')).text()).toBe('hello');
        await writeFile(join(writableFolder, 'whole/a.txt'), damage);
        expect((await fetch('/-/files/whole/a.txt')).status).toBe(404);
      }
      expect(errors).toHaveBeenCalledTimes(3);
    },
  );
});

test('a request on a connection that the server has just closed is sent once more', async () => {
  let requests = 0;
  await withServer(
    (request, response) => (++requests === 2 ? request.socket.destroy() : response.end('hello')),
    async (url) => {
      const get = (path: string) => promiseOf<number>((done, fail) => download(url, path, { done, fail }));
      expect([await get('again/first'), await get('again/second'), requests]).toEqual([5, 5, 3]);
    },
  );
});

test('an endless answer is cut off', async () => {
  await withServer(
    (_, response) => {
      const part = Buffer.alloc(1 << 20);
      const more = () => {
        while (!response.destroyed && response.write(part));
      };
      response.on('drain', more);
      more();
    },
    async (url) => {
      await expect(promiseOf((_, fail) => httpGet(url, {}, () => {}, fail))).rejects.toThrow('longer than');
    },
  );
});

test('a download is cancelled when its page closes', async () => {
  let isClosed = false;
  await withServer(
    (request, response) => {
      response.write('unfinished');
      request.on('close', () => (isClosed = true));
    },
    async (url) => {
      const reload = () => void page.reload();
      download(url, 'never/whole', { progress: reload, done: () => {}, fail: () => {} });
      await vi.waitUntil(() => isClosed, maxWaitMs);
    },
  );
});

test("many downloads run at once and don't hold up other requests", async () => {
  const waiting: (() => void)[] = [];
  await withServer(
    (_request, response) => void waiting.push(() => response.end('late')),
    async (url) => {
      const all = Array.from({ length: 30 }, (_, i) =>
        promiseOf<number>((done, fail) => download(`${url}/${i}`, `many/${i}`, { done, fail })),
      );
      await vi.waitUntil(() => waiting.length === 30, maxWaitMs);
      await write('many/meanwhile.txt', 'written');
      expect(await read('res/installed.txt')).toBe('as installed');
      for (const answer of waiting) answer();
      expect(await Promise.all(all)).toEqual(Array(30).fill(4));
    },
  );
});

test('requests return status and text, and fail without an answer', async () => {
  await withServer(
    async (request, response) => {
      let body = '';
      for await (const part of request) body += part;
      if (request.url !== '/silent') response.writeHead(201).end(`${request.method} ${body} 你好`);
    },
    async (url) => {
      const answer = (done: (value: unknown) => void) => (status: number, text: string) => done([status, text]);
      expect(await promiseOf((done, fail) => httpGet(url, {}, answer(done), fail))).toEqual([201, 'GET  你好']);
      expect(await promiseOf((done, fail) => httpPost(url, 'a=1', {}, answer(done), fail))).toEqual([
        201,
        'POST a=1 你好',
      ]);
      await expect(
        promiseOf((done, fail) => httpGet(`${url}/silent`, { timeout: 0.1 }, answer(done), fail)),
      ).rejects.toThrow(/timeout/);
    },
  );
  await expect(promiseOf((_, fail) => httpGet('http://127.0.0.1:1', {}, () => {}, fail))).rejects.toThrow();
});
