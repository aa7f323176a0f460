import { realpathSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import { dirname, isAbsolute, join } from 'node:path';
import { claimFolder } from './claim.ts';
import { closeOnSignal } from './ending.ts';
import { settingsFile, startHost } from './host.ts';
import { openLogFile } from './logFile.ts';
import { nativeSettings } from './nativeSettings.mjs';
import { openBrowser } from './openBrowser.mjs';
import { manifestFile, manifestVersion } from './pageFiles.ts';

/**
 * The program that a player's client starts. It runs the host beside the installed page and opens the page in the
 * browser. A second start only opens another window.
 */

/** The program ends when no page has been connected for so long. */
const maxIdleMinutes = 10;

/** Found from the program's own place, since a double click may start it in any folder. */
const programFolder = dirname(realpathSync(process.argv[1]));
const pageFolder = join(programFolder, 'page');

/** Returns the folder for the player's data. Each publisher has one, since updates must not be mixed. */
function dataFolderOf(publisher: string): string {
  const { LOCALAPPDATA, XDG_DATA_HOME = '' } = process.env;
  const home = homedir();
  const folders: Partial<Record<NodeJS.Platform, string>> = {
    win32: LOCALAPPDATA ?? join(home, 'AppData/Local'),
    darwin: join(home, 'Library/Application Support'),
  };
  const otherwise = isAbsolute(XDG_DATA_HOME) ? XDG_DATA_HOME : join(home, '.local/share');
  return join(folders[process.platform] ?? otherwise, publisher);
}

const readSettings = async (folder: string) => JSON.parse(await readFile(join(folder, settingsFile), 'utf8'));

async function play(): Promise<void> {
  const installedSettings = await readSettings(pageFolder);
  const installedVersion = manifestVersion(await readFile(join(pageFolder, manifestFile)));
  const dataFolder = dataFolderOf(installedSettings.id);
  // Some browsers can't read hidden folders, so the file that leads to the game lies beside the program if possible.
  const openGame = (url: string) => openBrowser(url, programFolder, dataFolder);
  const { ownerAnswer, setAnswer, setReplaced, release } = await claimFolder(dataFolder, installedVersion);
  if (ownerAnswer !== null) {
    // Without an address, the other program is just starting, and will open the game itself.
    if (ownerAnswer) openGame(ownerAnswer);
    return;
  }
  const settings = await readSettings(join(dataFolder, nativeSettings.storagePath)).catch(() => installedSettings);
  const host = await startHost({
    programFolder: pageFolder,
    writableFolder: dataFolder,
    settings: JSON.parse(process.env.HOST_SETTINGS ?? '{}'),
    onPageFault: openLogFile({
      folder: join(dataFolder, '.host', 'log'),
      program: `Client ${installedVersion}`,
      reportUrl: settings.REPORT_URL,
    }),
    // The first browser has used up its address, and may not be able to run the game.
    onInvitationUsed: () => console.log(`如需换用其他浏览器，请将此地址复制过去：\n${host.newInvitationUrl}`),
  });
  setAnswer(() => host.newInvitationUrl);
  const close = async () => {
    await host.close();
    release();
  };
  closeOnSignal(close);
  setReplaced(close);
  let idleMinutes = 0;
  setInterval(async () => {
    idleMinutes = host.pageCount ? 0 : idleMinutes + 1;
    if (idleMinutes < maxIdleMinutes) return;
    await close();
    process.exit();
  }, 60_000).unref();
  const url = host.newInvitationUrl;
  openGame(url);
  console.log(`游戏在浏览器中打开。如未打开，请将此地址复制到浏览器：\n${url}\n关闭此窗口即结束游戏。`);
}

play().catch((error) => {
  console.error('游戏无法启动：', error);
  process.exit(1);
});
