import { spawnSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome', 'msedge'];

/** Returns the browser for tests and screenshots: the setting CHROMIUM, or the first one in PATH. */
export function findChromium(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  for (const folder of (process.env.PATH ?? '').split(delimiter))
    for (const name of names) {
      const path = join(folder, name);
      try {
        accessSync(path, constants.X_OK);
        return path;
      } catch {}
    }
  return undefined;
}

/** Installs Debian packages, which only root can. Returns why it failed, or an empty text. */
export function installPackages(...packages: readonly string[]): string {
  if (process.getuid?.() !== 0) return 'only root can install packages';
  console.log(`Installing ${packages.join(', ')} …`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  const runApt = (...args: readonly string[]) =>
    // Without a network it gives up soon.
    spawnSync('apt-get', ['-qq', '-o', 'Acquire::Retries=0', '-o', 'Acquire::http::Timeout=10', ...args], {
      encoding: 'utf8',
      env,
    });
  runApt('update');
  const { status, stderr, error } = runApt('install', '-y', '--no-install-recommends', ...packages);
  return status === 0 ? '' : (/^E: .+/m.exec(stderr ?? '')?.[0] ?? String(error ?? status));
}

/** Returns true if a browser is installed. Installs one as root on Debian; otherwise prints how to do it. */
export function ensureChromium(): boolean {
  if (findChromium()) return true;
  const reason = installPackages('chromium');
  if (findChromium()) return true;
  console.error(
    `The tests need Chromium: install it (Debian: apt-get install chromium), or name one in CHROMIUM. ${reason}`,
  );
  return false;
}

if (process.argv[1]?.endsWith('chromium.ts')) process.exitCode = ensureChromium() ? 0 : 1;
