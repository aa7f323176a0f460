import { existsSync } from 'node:fs';
import { rename } from 'node:fs/promises';
import { setTimeout as pause } from 'node:timers/promises';

/** Windows refuses to rename a folder while a program, such as an antivirus, reads one of its files. */
const maxLockedMs = 5000;
const lockedCodes = ['EPERM', 'EACCES', 'EBUSY'];

/** Renames a folder, and waits for other programs that read its files. Throws an error if the new name is taken. */
export async function renameFolder(from: string, to: string): Promise<void> {
  const deadline = performance.now() + maxLockedMs;
  for (;;)
    try {
      await rename(from, to);
      return;
    } catch (error) {
      const isLocked = lockedCodes.includes((error as NodeJS.ErrnoException).code!) && !existsSync(to);
      if (!isLocked || performance.now() > deadline) throw error;
      await pause(50);
    }
}
