import { spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { expect, onTestFinished, test } from 'vitest';

test.each([
  ['a content folder without “res”', 'CONTENT_FOLDER', 'docs'],
  ['a game server that doesn’t answer', 'GAME_SERVER', '127.0.0.1:1'],
  ['a game server without a port', 'GAME_SERVER', 'example.com'],
])('%s ends the start before a server runs', (_, name, value) => {
  const data = join(tmpdir(), `settings-${process.pid}`);
  const { status, stderr } = spawnSync(process.execPath, ['tools/start.mjs'], {
    encoding: 'utf8',
    env: { ...process.env, CI: '1', [name]: value, WORLD_DATA: data },
  });
  expect([status, existsSync(data)]).toEqual([1, false]);
  expect(stderr).toContain(name);
  expect(stderr).toContain(value);
});

/** Stand-ins for the programs and packages that a start needs. The host reports its settings as the game's address. */
const startStubs = {
  'index.html': '',
  'package-lock.json': '',
  'src/main.ts': '',
  'vite.config.ts': '',
  'host/main.mjs': 'console.log(JSON.stringify({ url: process.env.HOST_SETTINGS, isOther: true }));',
  'tools/build.mjs': "import { mkdirSync } from 'node:fs'; mkdirSync('dist');",
  'tools/install.mjs': "export const root = '.'; export const install = () => {};",
  'world/main.mjs': `console.log('{ "serverList": [{ "SERVER_PORT": 1 }] }'); setInterval(() => {}, 1000);`,
  'world/content/bundleProgram.mjs': "export const bundleProgram = (entry = '') => entry.replace('.ts', '.mjs');",
};

test('clients log in to a publisher’s game server with its id and platform', async () => {
  const server = createServer().listen(0, '127.0.0.1');
  const folder = mkdtempSync(join(tmpdir(), 'started-'));
  onTestFinished(() => {
    server.close();
    rmSync(folder, { recursive: true });
  });
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  for (const part of ['host', 'tools', 'world'])
    for (const file of readdirSync(part).filter((name) => name.endsWith('.mjs')))
      cpSync(join(part, file), join(folder, part, file));
  for (const [file, text] of Object.entries(startStubs)) {
    mkdirSync(dirname(join(folder, file)), { recursive: true });
    writeFileSync(join(folder, file), text);
  }
  const { stdout, stderr } = spawnSync(process.execPath, ['tools/start.mjs'], {
    cwd: folder,
    encoding: 'utf8',
    env: {
      ...process.env,
      CI: '1',
      GAME_SERVER: `127.0.0.1:${port}`,
      GAME_SERVER_ID: '7',
      GAME_PLATFORM: 'own',
      NODE_NO_WARNINGS: '1',
    },
  });
  expect(stderr).toBe('');
  const { serverList } = JSON.parse(/\{.*\}/.exec(stdout)![0]);
  expect(serverList).toMatchObject([{ SERVER_IP: '127.0.0.1', SERVER_PORT: port, SERVER_ID: 7, PLATFORM: 'own' }]);
});

test.skipIf(process.platform === 'win32')('a start on a full disk leaves no lock file behind', () => {
  const folder = mkdtempSync(join(tmpdir(), 'full-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const script = `import { takeTurn } from '${resolve('tools/turn.mjs')}'; await takeTurn();`;
  // Files can be created, but not written.
  const command = 'trap "" XFSZ; ulimit -f 0; exec "$0" --input-type=module --eval "$1"';
  const { status } = spawnSync('sh', ['-c', command, process.execPath, script], { cwd: folder });
  expect([status, readdirSync(join(folder, '.build'))]).toEqual([1, []]);
});

test.each([
  ['a killed start with the same process id', 'writeFileSync(lockFile, String(process.pid));'],
  ['a power failure', "writeFileSync(lockFile, ''); os.uptime = () => 0; syncBuiltinESMExports();"],
])('a start doesn’t wait for the lock file that %s has left', (_, leaveLockFile) => {
  const folder = mkdtempSync(join(tmpdir(), 'killed-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const script = `import { mkdirSync, writeFileSync } from 'node:fs';
    import { syncBuiltinESMExports } from 'node:module';
    import os from 'node:os';
    import { takeTurn } from ${JSON.stringify(pathToFileURL(resolve('tools/turn.mjs')))};
    const lockFile = '.build/starting';
    mkdirSync('.build');
    ${leaveLockFile}
    await takeTurn();`;
  const { stdout } = spawnSync(process.execPath, ['--input-type=module', '--eval', script], {
    cwd: folder,
    encoding: 'utf8',
    timeout: 20_000,
  });
  expect(stdout).toBe('');
});

test('a client that a power failure has damaged is built again', () => {
  const folder = mkdtempSync(join(tmpdir(), 'built-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const script = `import { mkdirSync, writeFileSync } from 'node:fs';
    import { isBuilt, markAsBuilt } from ${JSON.stringify(pathToFileURL(resolve('tools/builtClient.mjs')))};
    const results = [isBuilt('sources')];
    mkdirSync('dist');
    writeFileSync('dist/index.js', 'start()');
    markAsBuilt('sources');
    results.push(isBuilt('sources'), isBuilt('newer sources'));
    writeFileSync('dist/index.js', '\\0'.repeat(7));
    console.log(...results, isBuilt('sources'));`;
  const { stdout } = spawnSync(process.execPath, ['--input-type=module', '--eval', script], {
    cwd: folder,
    encoding: 'utf8',
  });
  expect(stdout).toBe('false true false false\n');
});
