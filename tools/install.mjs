import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

/** Runs a program of the project, also in TypeScript, and returns its exit code. */
export function run(...args) {
  return spawnSync(process.execPath, ['--import', 'tsx', ...args], { cwd: root, stdio: 'inherit' }).status ?? 1;
}

/** Installs the packages of the lock file unless they are there: those that the game needs, or also the developers'. */
export function install({ isForDevelopers = false } = {}) {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Node ${process.versions.node} is too old: 20.19 or newer is needed.`);
    process.exit(1);
  }
  const wanted = createHash('sha1')
    .update(readFileSync(join(root, 'package-lock.json')))
    .update(process.platform + process.arch)
    .digest('hex');
  const mark = join(root, 'node_modules', '.installed');
  const [installed, hasAll] = existsSync(mark) ? readFileSync(mark, 'utf8').split(' ') : [];
  const canStart = installed === wanted;
  if (canStart && (hasAll || !isForDevelopers)) return;
  console.log(`Installing what ${isForDevelopers ? 'developers need' : 'the game needs'} …`);
  // The game may be running by now, and `npm ci` would delete its packages first.
  const command = canStart ? ['install', '--no-save'] : ['ci'];
  const packages = isForDevelopers ? '--include=dev' : '--omit=dev';
  const { status, error } = spawnSync('npm', [...command, packages, '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: 'inherit',
    // On Windows npm is a script.
    shell: process.platform === 'win32',
  });
  if (status !== 0) {
    console.error(`The packages could not be installed${error ? `: ${error.message}` : '.'}`);
    process.exit(1);
  }
  writeFileSync(mark, isForDevelopers ? `${wanted} all` : wanted);
}
