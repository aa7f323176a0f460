// A damaged file can end the process that reads it, so this one of its own reads it first. Plain JavaScript starts at once.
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
