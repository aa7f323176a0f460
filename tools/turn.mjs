import { mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { uptime } from 'node:os';
import { setTimeout as pause } from 'node:timers/promises';

const lockFile = '.build/starting';
/**
 * Maximum milliseconds of a start. An older lock file was left by a process that has ended, even if another process has
 * its id now.
 */
const maxStartMs = 600_000;

function isLockHeld() {
  try {
    const ownerId = Number(readFileSync(lockFile, 'utf8'));
    // In a container, a start often has the same id as the one before, which was killed.
    if (ownerId === process.pid) return false;
    process.kill(ownerId, 0);
    // A file from before the machine's start was left by a power failure. It may be empty, or name a new process.
    return Date.now() - statSync(lockFile).mtimeMs < Math.min(maxStartMs, uptime() * 1000);
  } catch {
    return false;
  }
}

/**
 * Waits until no other start installs or builds, since they would delete each other's files. Returns a function that
 * ends the turn.
 */
export async function takeTurn() {
  mkdirSync('.build', { recursive: true });
  for (let isTold = false; ; isTold = true) {
    try {
      writeFileSync(lockFile, String(process.pid), { flag: 'wx' });
      break;
    } catch (error) {
      if (error.code !== 'EEXIST') {
        // On a full disk the file is created and stays empty. It would keep the next start waiting.
        rmSync(lockFile, { force: true });
        throw error;
      }
    }
    if (!isLockHeld()) {
      rmSync(lockFile, { force: true });
      continue;
    }
    if (!isTold) console.log('The game is being started already: this start waits for it …');
    await pause(500);
  }
  const end = () => rmSync(lockFile, { force: true });
  process.on('exit', end);
  return () => {
    process.off('exit', end);
    end();
  };
}
