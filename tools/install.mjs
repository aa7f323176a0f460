import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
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
  const isInstalled = existsSync(mark) && readFileSync(mark, 'utf8') === wanted;
  // npm writes this list once all packages are there.
  const list = join(root, 'node_modules', '.package-lock.json');
  const hasDevelopersPackages = existsSync(list) && readFileSync(list, 'utf8').includes('"node_modules/vitest"');
  if (isInstalled && (hasDevelopersPackages || !isForDevelopers)) return;
  // The standard output is for the results of the program that installs them.
  console.error(`Installing what ${isForDevelopers ? 'developers need' : 'the game needs'} …`);
  // The game may be running by now, and `npm ci` would delete its packages first.
  const command = isInstalled ? ['install', '--no-save'] : ['ci'];
  // If that is interrupted, the next one begins anew.
  if (!isInstalled) rmSync(mark, { force: true });
  // Developers keep theirs when the lock file has changed.
  const packages = isForDevelopers || hasDevelopersPackages ? '--include=dev' : '--omit=dev';
  const { status, error } = spawnSync('npm', [...command, packages, '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: ['inherit', process.stderr.fd, 'inherit'],
    // On Windows npm is a script.
    shell: process.platform === 'win32',
  });
  if (status !== 0) {
    console.error(`The packages could not be installed${error ? `: ${error.message}` : '.'}`);
    process.exit(1);
  }
  writeFileSync(mark, wanted);
}
