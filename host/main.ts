/*
 * Starts the host for one writable folder, or passes on the address of the process that holds the
 * folder already. The folder is claimed before the log is opened or the host started, and released
 * only after the host has closed. Standard output carries the address as a line of JSON.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { claimFolder } from './claim.ts';
import { closeOnSignal } from './ending.ts';
import { startHost } from './host.ts';
import { openLogFile } from './logFile.ts';
import { manifestFile, manifestVersion } from './pageFiles.ts';

const setting = (name: string, otherwise: string) => process.env[name] ?? otherwise;
/** The program that has started the host reads this line and opens the page. */
const printAddress = (url: string, isOther: boolean) => console.log(JSON.stringify({ url, isOther }));

const root = setting('HOST_ROOT', '.data/client');
const { ownerAnswer, setAnswer, release } = await claimFolder(root);
// Null means that this process has the folder now; an empty answer, that its owner has no address
// to give yet.
if (ownerAnswer !== null) {
  if (!ownerAnswer) {
    console.error('The game is just being started: try again.');
    process.exit(1);
  }
  printAddress(ownerAnswer, true);
  // A pending promise alone doesn't keep Node running, but an interval does.
  await new Promise(() => setInterval(() => {}, 1 << 30));
}

const programFolder = setting('HOST_PROGRAM', 'dist');
const settings = JSON.parse(setting('HOST_SETTINGS', '{}'));
/**
 * Without a manifest the log names an "unknown version", and the start goes on.
 */
const installedManifest = await readFile(join(programFolder, manifestFile)).catch(() => null);
const reportFault = openLogFile({
  folder: join(root, '.host', 'log'),
  program: `Host of client ${manifestVersion(installedManifest)}`,
  reportUrl: settings.REPORT_URL ?? process.env.REPORT_URL,
});
const host = await startHost({
  port: Number(setting('HOST_PORT', '0')),
  programFolder,
  writableFolder: root,
  settings,
  onPageFault: reportFault,
  // `host` is read only when an invitation is used, after the assignment is done.
  onInvitationUsed: () => console.log(`For another browser: ${host.newInvitationUrl}`),
});
setAnswer(() => host.newInvitationUrl);
printAddress(host.newInvitationUrl, false);

closeOnSignal(async () => {
  await host.close();
  release();
});
