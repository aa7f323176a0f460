/*
 * Checks that a writable folder keeps its files through crashes, locked folders, power failures
 * and a full disk. The tests work on real temporary folders, while a mock wraps the calls that
 * change the disk and fails them as the shared `disk` object says. A test that limits
 * `changesLeft` must set it back to infinity before it deletes its folder, because that `rm` is
 * counted too.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { WritableRoot } from './writableRoot.ts';

/**
 * Vitest moves `vi.mock` above the imports, so the state that its factory uses must be hoisted as
 * well.
 */
const disk = vi.hoisted(() => ({
  /** How many more changes of the disk succeed before the process ends. */
  changesLeft: Number.POSITIVE_INFINITY,
  /** Names of folders that can't be renamed at the first attempt. */
  lockedFolders: new Set<string>(),
}));

vi.mock('node:fs/promises', async (importOriginal) => {
  const original = await importOriginal<Record<string, (...args: unknown[]) => unknown>>();
  const changing = ['appendFile', 'link', 'mkdir', 'rename', 'rm', 'writeFile'].map((name) => [
    name,
    async (...args: unknown[]) => {
      // The count goes on below zero, so after the first failure the cleanup in `finally` blocks
      // fails too, as if the process were gone.
      if (disk.changesLeft-- <= 0) throw new Error('crash');
      // `delete` returns true just once for a name, so the second attempt to rename that folder
      // goes through.
      if (name === 'rename' && disk.lockedFolders.delete(basename(String(args[0])))) {
        const error: NodeJS.ErrnoException = new Error('locked');
        error.code = 'EPERM';
        throw error;
      }
      return original[name](...args);
    },
  ]);
  return { ...original, ...Object.fromEntries(changing) };
});

test('a crash at any moment of a merge leaves all old files or all new ones', async () => {
  const outcomes: string[] = [];
  for (let changes = 0; outcomes.at(-1) !== 'merged'; changes++) {
    const folder = await mkdtemp(join(tmpdir(), 'merge-'));
    const root = await WritableRoot.open(folder);
    for (const path of ['update/both', 'update/old', 'new/both', 'new/new'])
      await root.writeBytes(path, Buffer.from(path));
    // With 5, the merge links `update/old`, moves its record into place and fails at the `rm`
    // after that. It ends with a crash, yet the next opening completes it, so the new files are
    // expected.
    disk.changesLeft = changes;
    const end = await root.merge('new', 'update').then(
      () => 'merged',
      (error) => error.message,
    );
    disk.changesLeft = Number.POSITIVE_INFINITY;

    const sizes = Object.keys(await (await WritableRoot.open(folder)).fileSizes()).filter((path) =>
      /^update/.test(path),
    );
    const isNew = sizes.includes('update/new');
    expect(sizes.sort()).toEqual(['update/both', ...(isNew ? ['update/new'] : []), 'update/old']);
    const both = join(folder, 'update/both');
    expect(await readFile(both, 'utf8')).toBe(isNew ? 'new/both' : 'update/both');
    expect(await (await WritableRoot.open(folder)).isDamaged(both)).toBe(false);
    outcomes.push(end);
    await rm(folder, { recursive: true });
  }
  expect(outcomes.length).toBeGreaterThan(5);
});

test('a merge waits for an antivirus program that reads the files', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'merge-'));
  const root = await WritableRoot.open(folder);
  for (const path of ['update/file', 'new/file']) await root.writeBytes(path, Buffer.from(path));
  disk.lockedFolders = new Set(['update', 'new']);
  await root.merge('new', 'update');
  expect(await readFile(join(folder, 'update/file'), 'utf8')).toBe('new/file');
  // An empty set proves that both renames were refused once.
  expect(disk.lockedFolders.size).toBe(0);
  await rm(folder, { recursive: true });
});

test('the folder opens after a power failure during a merge', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'merge-'));
  await WritableRoot.open(folder);
  // As on Windows, where a file that wasn't written in time keeps its length.
  await writeFile(join(folder, '.host/merge'), Buffer.alloc(20));
  // Zero bytes don't start with `[`, so the record is skipped before `JSON.parse` could throw.
  const root = await WritableRoot.open(folder);
  expect(await root.fileSizes()).toEqual({});
  await rm(folder, { recursive: true });
});

test('the folder opens with all its files when the disk is full', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'full-'));
  const bytes = Buffer.from('picture');
  await (await WritableRoot.open(folder)).writeBytes('files/1.png', bytes);
  // Folders can still be created, but no file can be written.
  disk.changesLeft = 4;
  // The four changes are `mkdir`, `rm` and `mkdir` in `open`, then the `mkdir` of `replaceFile`.
  // Writing the shortened digests fails next, which `open` ignores, and the old digests still list
  // the picture.
  const root = await WritableRoot.open(folder).finally(() => (disk.changesLeft = Number.POSITIVE_INFINITY));
  expect(await root.fileSizes()).toEqual({ 'files/1.png': bytes.length });
  await rm(folder, { recursive: true });
});
