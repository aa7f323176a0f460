import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { inflateSync } from 'node:zlib';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ReadVersions } from '#engine/loader/versionList';
import { contentServer } from './contentServer.ts';
import { gateway } from './gateway.ts';
import type { HttpServer } from './httpServer.ts';
import { SigningKey } from './keys.ts';

let folder: string;
let content: HttpServer;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'content-'));
  await writeFile(join(folder, 'main.js'), 'program');
  content = await contentServer(folder, new SigningKey());
});
afterAll(async () => {
  content.close();
  await rm(folder, { recursive: true });
});

const download = async (path: string): Promise<Buffer | number> => {
  const answer = await fetch(content.url + path);
  if (answer.status === 503) return download(path);
  return answer.ok ? Buffer.from(await answer.arrayBuffer()) : answer.status;
};

test('the client can read the file list, and gets the listed files', async () => {
  const list = ReadVersions(JSON.parse(String(inflateSync((await download('files/updatelisthash.res')) as Buffer))));
  const path = 'res/font/dfpyuanw7.ttf';
  expect(list.get(path)?.contentMark).toMatch(/^\w{10}$/);
  expect(((await download(`files/${path}`)) as Buffer).length).toBeGreaterThan(1e6);
  expect(String(await download('update/main.js'))).toBe('program');
});

test('files outside the release and the content are not found', async () => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const outside = [
    'files/main.js',
    'update/none.js',
    'update/%2e%2e%2fpackage.json',
    'update/%2e%2e%5cpackage.json',
    'main.js',
    '',
  ];
  for (const path of outside) expect(await download(path), path).toBe(404);
  expect(await download('files/%')).toBe(500);
  expect(errors).toHaveBeenCalledOnce();
  expect(String(await download('update/main.js'))).toBe('program');
});

test('the gateway answers known requests, and refuses those of web pages', async () => {
  const server = await gateway({ getAllPlatform: (query) => ({ state: 0, pf: query.get('pf') }) });
  expect(await (await fetch(`${server.url}getAllPlatform?pf=Sorv`)).json()).toEqual({ state: 0, pf: 'Sorv' });
  expect((await fetch(`${server.url}constructor`)).status).toBe(404);
  for (const [name, value] of Object.entries({ origin: 'https://elsewhere.example', 'sec-fetch-site': 'cross-site' }))
    expect((await fetch(`${server.url}getAllPlatform`, { headers: { [name]: value } })).status).toBe(403);
  server.close();
});
