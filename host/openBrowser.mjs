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
 * Writes a page that leads to an address into the first folder that can be written. Only trying shows which can: Windows
 * says of "Program Files" that it is writable. Other users of the machine can read what a browser is started with, but
 * not this file.
 */
function writeRedirect(url, [folder, ...otherFolders]) {
  const path = join(folder, 'play.html');
  try {
    rmSync(path, { force: true });
    writeFileSync(path, redirectPage(url), { mode: 0o600 });
    return path;
  } catch (error) {
    if (!otherFolders.length) throw error;
    return writeRedirect(url, otherFolders);
  }
}

/**
 * Opens an address in the user's browser, or with the program that the environment variable `BROWSER` names.
 *
 * @param {string} url
 * @param {string[]} folders for a file that the browser reads, the best one first. The last one must be writable
 */
export function openBrowser(url, ...folders) {
  const { BROWSER, DISPLAY, WAYLAND_DISPLAY, CI } = process.env;
  const commands = { darwin: ['open'], win32: ['rundll32', 'url.dll,FileProtocolHandler'] };
  const ownCommand = BROWSER ? [BROWSER] : commands[process.platform];
  const [command, ...args] = ownCommand ?? ['xdg-open'];
  if (CI || !(ownCommand || DISPLAY || WAYLAND_DISPLAY)) return;
  spawn(command, [...args, writeRedirect(url, folders)], { stdio: 'ignore', detached: true })
    .on('error', () => {})
    .unref();
}
