/*
 * Builds the client program, runs it in child processes and compares the page that a browser would
 * get. Each test has a fresh temporary folder, which is also the clients' HOME, so the starts of
 * one test find one another's data and those of other tests don't. The clients are listed in the
 * order of their starts, which lets a test check by index which one has ended.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildSync } from 'esbuild';
import { afterEach, beforeEach, expect, test } from 'vitest';

let folder: string;
let clients: ChildProcess[];
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'clients-'));
  clients = [];
  // Used as the browser: writes into a file which page it is to open.
  writeFileSync(join(folder, 'browser'), `#!/bin/sh\necho "$1" > ${join(folder, 'opened')}\n`, { mode: 0o755 });
});
afterEach(() => {
  for (const client of clients) client.kill();
  // A killed client may take a moment to end and still write here, hence the retries.
  rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
});

/** Starts a client whose page is of this version. Returns the text of the page that it opens in the browser. */
async function openedPage(version: string, preload = ''): Promise<string> {
  const program = join(folder, version);
  mkdirSync(join(program, 'page'), { recursive: true });
  buildSync({ entryPoints: ['host/player.ts'], outfile: join(program, 'host.cjs'), bundle: true, platform: 'node' });
  writeFileSync(join(program, 'preload.cjs'), preload);
  writeFileSync(join(program, 'page/index.html'), `version ${version}`);
  writeFileSync(join(program, 'page/settings.json'), '{"id":"rain"}');
  const payload = JSON.stringify({ version, files: {} });
  writeFileSync(join(program, 'page/project.manifest'), JSON.stringify({ payload }));
  const opened = join(folder, 'opened');
  // Otherwise the wait below could end at once with what an earlier start has opened.
  rmSync(opened, { force: true });
  // The whole environment: without XDG_DATA_HOME, the data folder is derived from HOME.
  const env = { PATH: process.env.PATH, HOME: folder, BROWSER: join(folder, 'browser') };
  clients.push(
    spawn(process.execPath, ['--require', join(program, 'preload.cjs'), join(program, 'host.cjs')], {
      env,
      stdio: ['ignore', 'ignore', 'inherit'],
    }),
  );
  // The shell creates the file before it writes the line, so only the line break tells that the
  // path is complete.
  await expect.poll(() => existsSync(opened) && readFileSync(opened, 'utf8')).toMatch(/\n/);
  const [, url] = /replace\("(.*?)"\)/.exec(readFileSync(readFileSync(opened, 'utf8').trim(), 'utf8'))!;
  // fetch keeps no cookies, so the cookie is taken from this first answer and sent along by hand.
  const answer = await fetch(url, { redirect: 'manual' });
  const cookie = answer.headers.get('set-cookie')!.split(';')[0];
  return (await fetch(new URL('/', url), { headers: { cookie } })).text();
}

// On Windows the browser is a program, not a script.
test.skipIf(process.platform === 'win32')(
  'a newer client replaces the one that runs, and an older one opens the page of the newer',
  async () => {
    expect(await openedPage('1.0')).toBe('version 1.0');
    expect(await openedPage('2.0')).toBe('version 2.0');
    await expect.poll(() => clients[0].exitCode).toBe(0);
    // This program's own page says 1.0, so the text shows that client 2.0 has answered.
    expect(await openedPage('1.0')).toBe('version 2.0');
  },
);

test.skipIf(process.platform === 'win32')(
  'a client starts in a folder that only seems to be writable, as in "Program Files"',
  async () => {
    // Runs before the program, and refuses only writes beside it; the data folder stays writable.
    const refuseWriting = `
      const fs = require('node:fs');
      const { writeFileSync } = fs;
      fs.writeFileSync = (path, ...more) => {
        if (String(path).startsWith(__dirname)) throw new Error('EPERM');
        writeFileSync(path, ...more);
      };`;
    expect(await openedPage('1.0', refuseWriting)).toBe('version 1.0');
  },
);

test.skipIf(process.platform === 'win32')(
  'on a drive without links, a client starts, and a second start opens its page',
  async () => {
    const refuseLinks = `require('node:fs').linkSync = () => { throw new Error('EPERM'); };`;
    expect(await openedPage('1.0', refuseLinks)).toBe('version 1.0');
    expect(await openedPage('1.0', refuseLinks)).toBe('version 1.0');
    await expect.poll(() => clients[1].exitCode).toBe(0);
    // An exit code of null means that the first client still runs.
    expect(clients[0].exitCode).toBeNull();
  },
);
