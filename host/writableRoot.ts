import {
  appendFile,
  copyFile,
  link,
  lstat,
  mkdir,
  readdir,
  readFile,
  realpath,
  rename,
  rm,
  stat,
  writeFile,
} from 'node:fs/promises';
import { dirname, join, relative, resolve, sep } from 'node:path';
import { endIfClaimLost } from './claim.ts';
import { Digests, digestOf } from './digests.ts';
import { renameFolder } from './renameFolder.ts';

export class PathRefused extends Error {
  constructor(path: unknown) {
    super(`${path} is outside the folder`);
  }
}

/** Holds unfinished files, digests and the page's storage. The page can't reach it. */
const hostFolder = '.host';
const digestsFile = 'digests';
/** Names the two folders of a merge while they are exchanged. */
const mergeFile = 'merge';

/** The size of every file in a folder, by its path relative to that folder. */
export async function fileSizesIn(folder: string): Promise<Record<string, number>> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  const sizes: Record<string, number> = Object.create(null);
  await Promise.all(
    entries.map(async (entry) => {
      if (!entry.isFile()) return;
      const fullPath = join(entry.parentPath, entry.name);
      const stats = await stat(fullPath).catch(() => null);
      if (stats) sizes[relative(folder, fullPath).split(sep).join('/')] = stats.size;
    }),
  );
  return sizes;
}

/** The one folder that the page may write in. No path can lead out of it, and it is never deleted itself. */
export class WritableRoot {
  private unfinishedCount = 0;
  private lastChange: Promise<unknown> = Promise.resolve();
  private digests = new Digests();

  private constructor(readonly folder: string) {}

  static async open(folder: string): Promise<WritableRoot> {
    await mkdir(folder, { recursive: true });
    const root = new WritableRoot(await realpath(folder));
    // Left by a process that ended while it was writing.
    await rm(join(root.folder, hostFolder, 'unfinished'), { recursive: true, force: true });
    await mkdir(join(root.folder, hostFolder, 'unfinished'), { recursive: true });
    root.digests = new Digests((await root.readHostFile(digestsFile)) ?? '');
    await root.exchangeMergedFolders();
    // This only shortens the log. On a full disk, the long one stays.
    await root.writeHostFile(digestsFile, () => String(root.digests)).catch(() => {});
    return root;
  }

  /** Runs changes one after the other, in the order of the calls. */
  private queueChange<T>(change: () => Promise<T>): Promise<T> {
    const done = this.lastChange.then(() => {
      endIfClaimLost();
      return change();
    });
    this.lastChange = done.catch(() => {});
    return done;
  }

  /** Returns the full path for a path that the page has sent. Throws if it leads out of the folder. */
  async resolvePath(path: string): Promise<string> {
    const isPlain = typeof path === 'string' && path.length < 1024 && !/^\/|[\0\n\\:]/.test(path);
    if (!isPlain || path.split('/').includes('..')) throw new PathRefused(path);
    const fullPath = resolve(this.folder, path);
    if (!fullPath.startsWith(this.folder + sep)) throw new PathRefused(path);
    if (relative(this.folder, fullPath).split(sep)[0].toLowerCase() === hostFolder) throw new PathRefused(path);
    // A symbolic link inside the folder could still lead out.
    for (let part = fullPath; part !== this.folder; part = dirname(part)) {
      const stats = await lstat(part).catch(() => null);
      if (stats?.isSymbolicLink()) throw new PathRefused(path);
    }
    return fullPath;
  }

  /** The sizes of all files by their paths. Leaves out files without a saved digest, since they may be incomplete. */
  async fileSizes(): Promise<Record<string, number>> {
    const sizes = await fileSizesIn(this.folder);
    for (const path in sizes) if (!this.digests.get(path)) delete sizes[path];
    return sizes;
  }

  private relativePathOf(fullPath: string): string {
    return relative(this.folder, fullPath).split(sep).join('/');
  }

  /** The digest that the file had when it was written. */
  savedDigestOf(fullPath: string): string | undefined {
    return this.digests.get(this.relativePathOf(fullPath));
  }

  /** Returns true if a file isn't as it was saved. Waits until nothing is being written. */
  isDamaged(fullPath: string): Promise<boolean> {
    return this.queueChange(async () => {
      const bytes = await readFile(fullPath).catch(() => null);
      return !!bytes && digestOf(bytes) !== this.savedDigestOf(fullPath);
    });
  }

  private appendToDigests(lines: string): Promise<void> {
    return appendFile(join(this.folder, hostFolder, digestsFile), lines);
  }

  /**
   * Writes a file completely or not at all, and returns its size. `writeUnfinished` writes a temporary file and returns
   * its digest; then that file is moved to `path`.
   */
  async write(path: string, writeUnfinished: (unfinished: string) => Promise<string>): Promise<number> {
    await this.resolvePath(path);
    const unfinished = join(this.folder, hostFolder, 'unfinished', String(++this.unfinishedCount));
    try {
      const digest = await writeUnfinished(unfinished);
      return await this.queueChange(async () => {
        const fullPath = await this.resolvePath(path);
        const { size } = await stat(unfinished);
        await mkdir(dirname(fullPath), { recursive: true });
        await this.appendToDigests(this.digests.set(this.relativePathOf(fullPath), digest));
        await rename(unfinished, fullPath);
        return size;
      });
    } finally {
      await rm(unfinished, { force: true });
    }
  }

  writeBytes(path: string, bytes: Uint8Array): Promise<number> {
    return this.queueChange(async () => {
      const fullPath = await this.resolvePath(path);
      await this.appendToDigests(this.digests.set(this.relativePathOf(fullPath), digestOf(bytes)));
      await this.replaceFile(fullPath, bytes);
      return bytes.length;
    });
  }

  private async replaceFile(fullPath: string, content: Uint8Array | string): Promise<void> {
    const unfinished = join(this.folder, hostFolder, 'unfinished', String(++this.unfinishedCount));
    await mkdir(dirname(fullPath), { recursive: true });
    try {
      // A power failure could otherwise leave the new file full of zeros.
      await writeFile(unfinished, content, { flush: true });
      await rename(unfinished, fullPath);
    } finally {
      await rm(unfinished, { force: true });
    }
  }

  createFolder(path: string): Promise<void> {
    return this.queueChange(async () => {
      await mkdir(await this.resolvePath(path), { recursive: true });
    });
  }

  remove(path: string): Promise<void> {
    return this.queueChange(async () => {
      const fullPath = await this.resolvePath(path);
      await rm(fullPath, { recursive: true, force: true });
      await this.appendToDigests(this.digests.remove(this.relativePathOf(fullPath)));
    });
  }

  /** Moves the files of one folder over those of another: all of them, or after a crash none. */
  merge(from: string, into: string): Promise<void> {
    return this.queueChange(async () => {
      const [source, target] = [await this.resolvePath(from), await this.resolvePath(into)];
      if (`${source}${sep}`.startsWith(target + sep) || target.startsWith(source + sep)) throw new PathRefused(into);
      await stat(source);
      const targetFiles = await fileSizesIn(target).catch(() => ({}));
      for (const path of Object.keys(targetFiles)) {
        const fullPath = join(source, path);
        if (await lstat(fullPath).catch(() => null)) continue;
        await mkdir(dirname(fullPath), { recursive: true });
        await link(join(target, path), fullPath).catch(() => copyFile(join(target, path), fullPath));
      }
      const folders = JSON.stringify([source, target].map((path) => this.relativePathOf(path)));
      await this.replaceFile(join(this.folder, hostFolder, mergeFile), folders);
      await this.exchangeMergedFolders();
    });
  }

  /** Puts the merged folder in the place of the old one. After a crash, the next start does what was left to do. */
  private async exchangeMergedFolders(): Promise<void> {
    const folders = await this.readHostFile(mergeFile);
    // A power failure can leave it empty or, on Windows, full of zeros. The next update then merges its files again.
    if (!folders?.startsWith('[')) return;
    const [from, into]: string[] = JSON.parse(folders);
    const [source, target] = [join(this.folder, from), join(this.folder, into)];
    const outdatedFolder = join(this.folder, hostFolder, 'unfinished', String(++this.unfinishedCount));
    if (await stat(source).catch(() => null)) {
      await mkdir(dirname(target), { recursive: true });
      await renameFolder(target, outdatedFolder).catch((error) => {
        if (error.code !== 'ENOENT') throw error;
      });
      await renameFolder(source, target);
    }
    await this.appendToDigests(this.digests.move(from, into));
    await rm(join(this.folder, hostFolder, mergeFile));
    await rm(outdatedFolder, { recursive: true, force: true });
  }

  /** Reads a file of the host's own folder. Returns null if there is none. */
  async readHostFile(name: string): Promise<string | null> {
    return readFile(join(this.folder, hostFolder, name), 'utf8').catch((error) => {
      if (error.code === 'ENOENT') return null;
      throw error;
    });
  }

  writeHostFile(name: string, content: () => string): Promise<void> {
    return this.queueChange(() => this.replaceFile(join(this.folder, hostFolder, name), content()));
  }
}
