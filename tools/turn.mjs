import { mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { setTimeout as pause } from 'node:timers/promises';

const place = '.build/starting';
/** Longer than any start takes: whoever wrote it then is gone, and another may have his number. */
const longest = 600_000;

function isAtWork() {
  try {
    process.kill(Number(readFileSync(place, 'utf8')), 0);
    return Date.now() - statSync(place).mtimeMs < longest;
  } catch {
    return false;
  }
}

/** Two that install and build at once would take away each other's files: the second waits. Gives what ends the turn. */
export async function takeTurn() {
  mkdirSync('.build', { recursive: true });
  for (let isTold = false; ; isTold = true) {
    try {
      writeFileSync(place, String(process.pid), { flag: 'wx' });
      break;
    } catch (error) {
      if (error.code !== 'EEXIST') throw error;
    }
    if (!isAtWork()) {
      rmSync(place, { force: true });
      continue;
    }
    if (!isTold) console.log('The game is being started already: this start waits for it …');
    await pause(500);
  }
  const end = () => rmSync(place, { force: true });
  process.on('exit', end);
  return () => {
    process.off('exit', end);
    end();
  };
}
