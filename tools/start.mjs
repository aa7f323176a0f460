// Plain JavaScript without any package, since this runs on machines where nothing is installed yet.
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { nativeSettings } from '../host/nativeSettings.mjs';
import { openBrowser } from '../host/openBrowser.mjs';
import { networkAddress } from '../world/networkAddress.mjs';
import { isBuilt, markAsBuilt, sourcesState } from './builtClient.mjs';
import { readGameServer } from './gameServer.mjs';
import { install, root } from './install.mjs';
import { takeTurn } from './turn.mjs';

const npm = findNpm();
process.chdir(root);
const endTurn = await takeTurn();
install();
const { workerEntry, bundleProgram } = await import('../world/content/bundleProgram.mjs');

/** Settings that name a port. Any free one is used if they are unset. */
const ports = ['HOST_PORT', 'GAME_PORT', 'BATTLE_PORT', 'GATEWAY_PORT', 'CONTENT_PORT', 'PHONE_PORT'];

/** Ends the start before anything runs, and says why. */
function refuse(reason) {
  console.error(reason);
  process.exit(1);
}

async function checkPorts() {
  const outsideAddress = process.env.PHONE_PORT && (await networkAddress());
  if (outsideAddress === null)
    refuse('Phones can’t reach this computer: connect it to a network, or leave PHONE_PORT unset.');
  for (const name of ports) {
    const port = Number(process.env[name] ?? 0);
    const address = name === 'PHONE_PORT' && outsideAddress ? outsideAddress : '127.0.0.1';
    const problem = await new Promise((done) => {
      const probe = createServer().on('error', done);
      if (port >= 0 && port < 65_536) probe.listen(port, address, () => probe.close(() => done(null)));
      else done({});
    });
    if (!problem) continue;
    const reason = {
      EADDRINUSE: 'is taken, by another program or by the game that runs already',
      EACCES: 'is not ours to use',
    }[problem.code];
    refuse(`Port ${process.env[name]} (${name}) ${reason ?? 'is no port'}: choose another, or leave it unset.`);
  }
}

/** A publisher's own files: docs/protocol.md. */
const { CONTENT_FOLDER } = process.env;
/** Settings that a game which runs already doesn't take. */
const startSettings = ['PHONE_PORT', 'GAME_SERVER', 'CONTENT_FOLDER', 'WORLD_EXTRAS'];

function checkContentFolder() {
  if (CONTENT_FOLDER && !existsSync(join(CONTENT_FOLDER, 'res')))
    refuse(`CONTENT_FOLDER must name a folder with a folder “res” in it: ${CONTENT_FOLDER} has none.`);
}

const children = new Set();
let exitCode = null;
/** When `stop` was first called, by `performance.now()`. */
let stoppedAt = 0;
let hasHungUp = false;

/** Ends this process. Node would restore the terminal first, and crash if the terminal is gone. */
function exit() {
  if (hasHungUp) process.kill(process.pid, 'SIGKILL');
  process.exit(exitCode);
}

/** Ends all programs that this one has started, and then itself. */
function stop(code, signal = 'SIGTERM') {
  if (exitCode === null) stoppedAt = performance.now();
  exitCode ??= code;
  // On Windows `kill` ends a program before it has saved. There, the terminal's signals reach all programs anyway.
  const hasReachedAll = process.platform === 'win32' && ['SIGINT', 'SIGHUP'].includes(signal);
  if (!hasReachedAll) for (const child of children) child.kill(signal);
  if (!children.size) exit();
}

/**
 * Signals within this time count as one: npm may pass on what the terminal has sent to all programs, and a logout sends
 * two at once.
 */
const maxSignalDelayMs = 1000;

// A second signal ends them at once.
for (const signal of ['SIGINT', 'SIGTERM'])
  process.on(signal, () => {
    if (exitCode === null) stop(0, signal);
    else if (performance.now() - stoppedAt > maxSignalDelayMs) stop(0, 'SIGKILL');
  });
process.on('SIGHUP', () => {
  hasHungUp = true;
  stop(0, 'SIGHUP');
});

/** Returns the process id of the npm that runs `npm start`, with or without a shell between, or null. */
function findNpm() {
  if (process.env.npm_lifecycle_event !== 'start') return null;
  const { stdout } = spawnSync('ps', ['-o', 'ppid=,comm=', '-p', String(process.ppid)], { encoding: 'utf8' });
  const [, shellsParent] = /^\s*(\d+) .*sh$/.exec(stdout?.trimEnd() ?? '') ?? [];
  return Number(shellsParent ?? process.ppid);
}

// Stops everything once npm has ended: a signal that only npm gets doesn't reach this program.
if (npm)
  setInterval(() => {
    try {
      process.kill(npm, 0);
    } catch {
      // Otherwise the programs are ending already.
      if (exitCode === null) stop(0);
    }
  }, 1000).unref();

function launch(args, options) {
  const child = spawn(process.execPath, args, options);
  children.add(child);
  child.on('exit', () => {
    children.delete(child);
    if (exitCode !== null && !children.size) exit();
  });
  return child;
}

/** Starts a program of the project, and reads the line that says it is ready. */
function start(program, env = {}, more = []) {
  const child = launch(['--enable-source-maps', program], {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'inherit', ...more],
  });
  child.on('exit', (code, signal) => {
    if (exitCode !== null) return;
    console.error(`${program} has ended unexpectedly (${signal ?? code}).`);
    stop(1);
  });
  const ready = new Promise((done) => {
    createInterface({ input: child.stdout }).on('line', (line) => {
      if (line.startsWith('{')) done(JSON.parse(line));
      else console.log(line);
    });
  });
  return { child, ready };
}

/** Builds the client unless its sources are the same as the last time. */
async function build() {
  const state = sourcesState();
  if (isBuilt(state)) return;
  console.log('Building the client …');
  const child = launch(['tools/build.mjs'], { stdio: 'inherit' });
  const [code] = await once(child, 'exit');
  if (exitCode !== null) return;
  if (code !== 0) {
    console.error('The client could not be built: see above.');
    stop(1);
    return;
  }
  markAsBuilt(state);
}

// The programs that this one has started would run on without it.
process.on('uncaughtException', (error) => {
  console.error(error);
  stop(1);
});

await checkPorts();
checkContentFolder();
const gameServer = await readGameServer(process.env).catch(({ message }) => refuse(message));
const codeReadMs = Date.now();
const [worldProgram, hostProgram, drawing] = await Promise.all(
  ['world/main.ts', 'host/main.ts', workerEntry].map(bundleProgram),
);
// Drawing content takes longest, so the server starts first, and the client is built meanwhile. Reading system fonts,
// which nothing is drawn in, would delay it by 0.1 s.
const world = start(
  worldProgram,
  { WORLD_DRAWERS: drawing, CODE_READ_MS: String(codeReadMs), DISABLE_SYSTEM_FONTS_LOAD: '1' },
  ['ipc'],
);
await build();
if (world.child.connected) world.child.send('built');
const { phoneUrl, ...worldSettings } = await world.ready;
const serverList = worldSettings.serverList.map((server) => ({ ...server, ...gameServer }));
const settings = { ...nativeSettings, ...worldSettings, serverList };
const { url, isOther } = await start(hostProgram, { HOST_SETTINGS: JSON.stringify(settings) }).ready;
endTurn();
openBrowser(url, join(root, '.build'));
if (phoneUrl) {
  const { renderUnicodeCompact } = await import('uqr');
  console.log(`${renderUnicodeCompact(phoneUrl)}\nPhones in this network can play at ${phoneUrl}`);
}
if (isOther) {
  const newSettings = startSettings.filter((name) => process.env[name]);
  if (newSettings.length)
    console.log(`The game that runs already keeps its settings. To change ${newSettings.join(' and ')}, end it first.`);
  console.log(`The game runs already. Another window of it is at ${url}`);
  stop(0);
} else console.log(`The game is at ${url}\nCtrl-C ends it.`);
