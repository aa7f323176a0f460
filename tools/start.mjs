// Plain JavaScript without a single package: this is what runs on a machine that has nothing yet.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { createInterface } from 'node:readline';
import { install, root } from './install.mjs';

process.chdir(root);
install();

const newest = (path) => {
  const found = statSync(path);
  if (!found.isDirectory()) return found.mtimeMs;
  return Math.max(found.mtimeMs, ...readdirSync(path).map((name) => newest(join(path, name))));
};

/** Builds the client unless nothing of it has changed since the last time. */
function build() {
  const sources = ['src', 'index.html', 'vite.config.ts', 'package-lock.json', 'world/art/ui', 'world/content'];
  const stamp = String(Math.max(...sources.map(newest)));
  const mark = '.build/client';
  if (existsSync('dist/index.html') && existsSync(mark) && readFileSync(mark, 'utf8') === stamp) return;
  console.log('Building the client …');
  const { status } = spawnSync(process.execPath, ['--import', 'tsx', 'tools/build.ts'], { stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
  mkdirSync(dirname(mark), { recursive: true });
  writeFileSync(mark, stamp);
}

/** Starts a program of ours and reads the line by which it says that it is ready. */
function start(entry, env = {}) {
  const child = spawn(process.execPath, ['--import', 'tsx', entry], {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  children.push(child);
  child.on('exit', (code) => {
    if (isStopping) return;
    console.error(`${entry} has ended (${code}).`);
    stop(1);
  });
  return new Promise((ready) => {
    createInterface({ input: child.stdout }).on('line', (line) => {
      if (line.startsWith('{')) ready(JSON.parse(line));
      else console.log(line);
    });
  });
}

const children = [];
let isStopping = false;

function stop(code = 0) {
  if (isStopping) return;
  isStopping = true;
  for (const child of children) child.kill();
  setTimeout(() => process.exit(code), 500);
}

process.on('SIGINT', () => stop());
process.on('SIGTERM', () => stop());

function openBrowser(url) {
  const [command, ...args] =
    process.platform === 'darwin'
      ? ['open', url]
      : process.platform === 'win32'
        ? ['cmd', '/c', 'start', '', url]
        : ['xdg-open', url];
  const hasDisplay = process.platform !== 'linux' || process.env.DISPLAY || process.env.WAYLAND_DISPLAY;
  console.log(`The game is at ${url}`);
  if (hasDisplay && !process.env.CI) spawn(command, args, { stdio: 'ignore', detached: true }).on('error', () => {});
}

build();
const world = await start('world/main.ts');
const settings = {
  ...world,
  type: 3,
  isNative: true,
  isWebMode: true,
  storagePath: 'update/',
  downloadPath: 'files/',
  engineVersion: '1.0',
};
const { url } = await start('host/main.ts', { HOST_SETTINGS: JSON.stringify(settings) });
openBrowser(url);
