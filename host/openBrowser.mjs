import { spawn } from 'node:child_process';
import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/**
 * A page that leads to an address. Some browsers have an old engine as well: the tag chooses the new one. The game's
 * own page has it, too, since each engine may keep its own cookies.
 *
 * @param {string} url
 */
export const redirectPage = (url) =>
  `<!doctype html><meta name="renderer" content="webkit"><script>location.replace(${JSON.stringify(url)})</script>`;

/**
 * Writes a page that leads to an address. Other users of the machine can read what a browser is started with, but not
 * this file.
 */
function writeRedirect(url, folder) {
  const path = join(folder, 'play.html');
  rmSync(path, { force: true });
  writeFileSync(path, redirectPage(url), { mode: 0o600 });
  return path;
}

/**
 * Opens an address in the user's browser, or with the program that the environment variable `BROWSER` names.
 *
 * @param {string} url
 * @param {string} folder a writable one, which the browser can read
 */
export function openBrowser(url, folder) {
  const { BROWSER, DISPLAY, WAYLAND_DISPLAY, CI } = process.env;
  const commands = { darwin: ['open'], win32: ['rundll32', 'url.dll,FileProtocolHandler'] };
  const ownCommand = BROWSER ? [BROWSER] : commands[process.platform];
  const [command, ...args] = ownCommand ?? ['xdg-open'];
  if (CI || !(ownCommand || DISPLAY || WAYLAND_DISPLAY)) return;
  spawn(command, [...args, writeRedirect(url, folder)], { stdio: 'ignore', detached: true })
    .on('error', () => {})
    .unref();
}
