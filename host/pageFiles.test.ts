/*
 * Checks when a downloaded update replaces the installed page and when it is removed. Each case
 * builds an installed program and a writable folder with an update, runs the removal, and then
 * looks at which `0.js` is read and what is left on the disk.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { digestOf } from './digests.ts';
import { PageFiles } from './pageFiles.ts';
import { Storage } from './storage.ts';
import { WritableRoot } from './writableRoot.ts';

const folder = mkdtempSync(join(tmpdir(), 'program-'));
afterAll(() => rmSync(folder, { recursive: true }));

/** A program of two files, the second of which the update has not replaced. */
const manifest = (version: string, ...texts: string[]) => {
  // Gives entries such as `0.js` with its size and digest. The payload is a string of JSON within
  // JSON, as `parseManifest` parses twice.
  const files = texts.map((text, i) => [`${i}.js`, [text.length, digestOf(Buffer.from(text))]]);
  return Buffer.from(JSON.stringify({ payload: JSON.stringify({ version, files: Object.fromEntries(files) }) }));
};

// The update is always 2026.10. Versions compare by number, so it is newer than 2026.9 but older
// than 2026.11. In the third case it is newer, but its `1.js` must be "same" and the installed one
// is "other".
test.each([
  ['the client that was updated', '2026.9', 'same', '2026.10', 'new'],
  ['a newer client', '2026.11', 'same', '2026.10', 'installed'],
  ['an older client with another file', '2026.8', 'other', '2026.10', 'installed'],
  ['an update whose page has never read a list', '2026.9', 'same', '2026.9', 'installed'],
])('an update is used only if it fits the client and is proven: %s', async (name, version, second, proven, used) => {
  const installed = join(folder, name);
  mkdirSync(installed);
  for (const [path, content] of Object.entries({
    '0.js': 'installed',
    '1.js': second,
    'project.manifest': manifest(version, 'installed', second),
  }))
    writeFileSync(join(installed, path), content);
  const root = await WritableRoot.open(join(folder, `${name}, data`));
  // Written through the root, not directly: a file without a saved digest is never read from the
  // update.
  await root.writeBytes('update/0.js', Buffer.from('new'));
  await root.writeBytes('update/project.manifest', manifest('2026.10', 'new', 'same'));
  const storage = await Storage.open(root);
  await storage.set('HotUpdateStoragePath', 'update/');
  await storage.set('ProvenVersion', proven);
  const files = await PageFiles.open(installed, root, storage);
  // An error of the disk must not keep the player out.
  vi.spyOn(root, 'writeHostFile').mockRejectedValue(new Error('the file is locked'));
  await files.removeUselessUpdate();
  expect(String(await files.read('0.js'))).toBe(used);
  // A kept update has its `0.js` and its manifest; a removed one leaves nothing, even though
  // writing fails.
  expect(Object.keys(await root.fileSizes())).toHaveLength(used === 'new' ? 2 : 0);
});
