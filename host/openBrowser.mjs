import { spawn } from 'node:child_process';
import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/**
 * Writes a page that leads to an address. Other users of the machine can read what a browser is started with, but not
 * this file.
 */
function writeRedirect(url, folder) {
  const path = join(folder, 'play.html');
  rmSync(path, { force: true });
  writeFileSync(path, `<!doctype html><script>location.replace(${JSON.stringify(url)})</script>`, { mode: 0o600 });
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
