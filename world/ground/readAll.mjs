// Reads a whole database in a process of its own: a damaged file can crash its reader. Plain JavaScript starts fastest.
import { open } from 'lmdb';

const unreadable = 3;

try {
  const database = open({ path: process.argv[2], encoding: 'string', readOnly: true });
  let left = database.getStats().entryCount;
  for (const { value } of database.getRange()) {
    JSON.parse(value);
    left--;
  }
  process.exit(left ? unreadable : 0);
} catch {
  process.exit(unreadable);
}
