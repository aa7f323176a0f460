import { spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, renameSync, rmSync, statSync } from 'node:fs';
import { rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { RootDatabase } from 'lmdb';

const readAllScript = fileURLToPath(new URL('readAll.mjs', import.meta.url));
const isNonEmptyFile = (path: string) => existsSync(path) && statSync(path).size > 0;
/** The backups, the latest first. */
const backupPathsIn = (folder: string) => ['copy.mdb', 'copy-before.mdb'].map((name) => join(folder, name));

function isReadableDatabase(path: string): boolean {
  const { status, signal, error, stderr } = spawnSync(process.execPath, [readAllScript, path], { encoding: 'utf8' });
  if (error ?? status === 1) throw error ?? new Error(`${path} could not be looked at: ${stderr}`);
  return status === 0 && !signal;
}

/** The file to open. An unreadable one is renamed and logged, and the last good backup takes its place. */
export function findReadableDatabase(folder: string): string {
  const path = join(folder, 'world.mdb');
  const backups = backupPathsIn(folder).filter(isNonEmptyFile);
  if (isNonEmptyFile(path) ? isReadableDatabase(path) : !backups.length) return path;
  const unreadablePath = `${path}.unreadable-${Date.now()}`;
  if (existsSync(path)) renameSync(path, unreadablePath);
  rmSync(`${path}-lock`, { force: true });
  const backup = backups.find(isReadableDatabase);
  if (backup) copyFileSync(backup, path);
  const outcome = backup ? `as it was on ${statSync(backup).mtime.toLocaleString()}` : 'anew, since there is no copy';
  console.error(`${path} can't be read; it is kept as ${unreadablePath}. The world opens ${outcome}.`);
  return path;
}

/** Writes a backup of the database, and keeps the previous one. */
export async function backUpDatabase(folder: string, database: RootDatabase<string, string>): Promise<void> {
  const [latestPath, previousPath] = backupPathsIn(folder);
  const newPath = `${latestPath}.new`;
  await rm(newPath, { force: true });
  await database.backup(newPath, true);
  if (existsSync(latestPath)) await rename(latestPath, previousPath);
  await rename(newPath, latestPath);
}
