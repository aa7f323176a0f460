import { spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, renameSync, rmSync, statSync } from 'node:fs';
import { rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { RootDatabase } from 'lmdb';

const reader = fileURLToPath(new URL('readAll.mjs', import.meta.url));
const isThere = (path: string) => existsSync(path) && statSync(path).size > 0;
/** The backups, the latest first. */
const backupsIn = (folder: string) => ['copy.mdb', 'copy-before.mdb'].map((name) => join(folder, name));

function isReadable(path: string): boolean {
  const { status, signal, error, stderr } = spawnSync(process.execPath, [reader, path], { encoding: 'utf8' });
  if (error ?? status === 1) throw error ?? new Error(`${path} could not be looked at: ${stderr}`);
  return status === 0 && !signal;
}

/** The file to open. An unreadable one is renamed and logged, and the last good backup takes its place. */
export function readableDatabase(folder: string): string {
  const path = join(folder, 'world.mdb');
  const copies = backupsIn(folder).filter(isThere);
  if (isThere(path) ? isReadable(path) : !copies.length) return path;
  const aside = `${path}.unreadable-${Date.now()}`;
  if (existsSync(path)) renameSync(path, aside);
  rmSync(`${path}-lock`, { force: true });
  const copy = copies.find(isReadable);
  if (copy) copyFileSync(copy, path);
  const now = copy ? `as it was on ${statSync(copy).mtime.toLocaleString()}` : 'anew, since there is no copy';
  console.error(`${path} can't be read; it is kept as ${aside}. The world opens ${now}.`);
  return path;
}

/** Writes a backup of the database, and keeps the previous one. */
export async function backUp(folder: string, database: RootDatabase<string, string>): Promise<void> {
  const [last, before] = backupsIn(folder);
  const fresh = `${last}.new`;
  await rm(fresh, { force: true });
  await database.backup(fresh, true);
  if (existsSync(last)) await rename(last, before);
  await rename(fresh, last);
}
