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
import { Digests, digestOf } from './digests.ts';

export class PathRefused extends Error {
  constructor(path: unknown) {
    super(`${path} is outside the folder`);
  }
}

/** The host's own corner of the folder: unfinished files and the page's storage. */
const ownFolder = '.host';
const digestsFile = 'digests';

/** Every file of a folder with its size, by its path in it. */
export async function sizesIn(folder: string): Promise<Record<string, number>> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  const sizes: Record<string, number> = Object.create(null);
  await Promise.all(
    entries.map(async (entry) => {
      if (!entry.isFile()) return;
      const place = join(entry.parentPath, entry.name);
      const found = await stat(place).catch(() => null);
      if (found) sizes[relative(folder, place).split(sep).join('/')] = found.size;
    }),
  );
  return sizes;
}

/** The one folder that the page may write in. No path leaves it, whatever it is made of, and it is never deleted. */
export class WritableRoot {
  private counter = 0;
  private last: Promise<unknown> = Promise.resolve();
  private digests = new Digests();

  private constructor(readonly folder: string) {}

  static async open(folder: string): Promise<WritableRoot> {
    await mkdir(folder, { recursive: true });
    const root = new WritableRoot(await realpath(folder));
    // Left there by a start that ended in the middle of something.
    await rm(join(root.folder, ownFolder, 'unfinished'), { recursive: true, force: true });
    await mkdir(join(root.folder, ownFolder, 'unfinished'), { recursive: true });
    root.digests = new Digests((await root.readOwn(digestsFile)) ?? '');
    await root.writeOwn(digestsFile, () => String(root.digests));
    return root;
  }

  /** Changes happen one after the other, in the order in which they were asked for. */
  private inOrder<T>(change: () => Promise<T>): Promise<T> {
    const done = this.last.then(change);
    this.last = done.catch(() => {});
    return done;
  }

  /** Where a path of the page's lies, or an exception. */
  async place(path: string): Promise<string> {
    const isPlain = typeof path === 'string' && path.length < 1024 && !/^\/|[\0\n\\:]/.test(path);
    if (!isPlain || path.split('/').includes('..')) throw new PathRefused(path);
    const place = resolve(this.folder, path);
    if (!place.startsWith(this.folder + sep)) throw new PathRefused(path);
    if (relative(this.folder, place).split(sep)[0].toLowerCase() === ownFolder) throw new PathRefused(path);
    // A link inside could still lead out.
    for (let part = place; part !== this.folder; part = dirname(part)) {
      const found = await lstat(part).catch(() => null);
      if (found?.isSymbolicLink()) throw new PathRefused(path);
    }
    return place;
  }

  /** A file of which nothing is known isn't there: it could be any part of one. */
  async index(): Promise<Record<string, number>> {
    const sizes = await sizesIn(this.folder);
    for (const path in sizes) if (!this.digests.get(path)) delete sizes[path];
    return sizes;
  }

  private keyOf(place: string): string {
    return relative(this.folder, place).split(sep).join('/');
  }

  /** What a file was when it came. */
  digestOf(place: string): string | undefined {
    return this.digests.get(this.keyOf(place));
  }

  /** Asked when nothing is being written. */
  isDamaged(place: string): Promise<boolean> {
    return this.inOrder(async () => {
      const bytes = await readFile(place).catch(() => null);
      return !!bytes && digestOf(bytes) !== this.digestOf(place);
    });
  }

  private log(lines: string): Promise<void> {
    return appendFile(join(this.folder, ownFolder, digestsFile), lines);
  }

  /** Whole or not at all: filled beside, by whoever then tells its digest, and put in place when finished. */
  async write(path: string, fill: (unfinished: string) => Promise<string>): Promise<number> {
    await this.place(path);
    const unfinished = join(this.folder, ownFolder, 'unfinished', String(++this.counter));
    try {
      const digest = await fill(unfinished);
      return await this.inOrder(async () => {
        const place = await this.place(path);
        const { size } = await stat(unfinished);
        await mkdir(dirname(place), { recursive: true });
        await this.log(this.digests.set(this.keyOf(place), digest));
        await rename(unfinished, place);
        return size;
      });
    } finally {
      await rm(unfinished, { force: true });
    }
  }

  writeBytes(path: string, bytes: Uint8Array): Promise<number> {
    return this.inOrder(async () => {
      const place = await this.place(path);
      await this.log(this.digests.set(this.keyOf(place), digestOf(bytes)));
      await this.replace(place, bytes);
      return bytes.length;
    });
  }

  private async replace(place: string, content: Uint8Array | string): Promise<void> {
    const unfinished = join(this.folder, ownFolder, 'unfinished', String(++this.counter));
    await mkdir(dirname(place), { recursive: true });
    try {
      await writeFile(unfinished, content);
      await rename(unfinished, place);
    } finally {
      await rm(unfinished, { force: true });
    }
  }

  createFolder(path: string): Promise<void> {
    return this.inOrder(async () => {
      await mkdir(await this.place(path), { recursive: true });
    });
  }

  remove(path: string): Promise<void> {
    return this.inOrder(async () => {
      const place = await this.place(path);
      await rm(place, { recursive: true, force: true });
      await this.log(this.digests.forget(this.keyOf(place)));
    });
  }

  /** Puts the files of one folder over those of another: all of them, or after a breakdown none. */
  merge(from: string, into: string): Promise<void> {
    return this.inOrder(async () => {
      const [source, target] = [await this.place(from), await this.place(into)];
      if (`${source}${sep}`.startsWith(target + sep) || target.startsWith(source + sep)) throw new PathRefused(into);
      await stat(source);
      const old = await sizesIn(target).catch(() => ({}));
      for (const path of Object.keys(old)) {
        const place = join(source, path);
        if (await lstat(place).catch(() => null)) continue;
        await mkdir(dirname(place), { recursive: true });
        await link(join(target, path), place).catch(() => copyFile(join(target, path), place));
      }
      const outdated = join(this.folder, ownFolder, 'unfinished', String(++this.counter));
      await mkdir(dirname(target), { recursive: true });
      await rename(target, outdated).catch((error) => {
        if (error.code !== 'ENOENT') throw error;
      });
      await this.log(this.digests.move(this.keyOf(source), this.keyOf(target)));
      await rename(source, target);
      await rm(outdated, { recursive: true, force: true });
    });
  }

  /** The host's own notes, which no path of the page's reaches. */
  async readOwn(name: string): Promise<string | null> {
    return readFile(join(this.folder, ownFolder, name), 'utf8').catch((error) => {
      if (error.code === 'ENOENT') return null;
      throw error;
    });
  }

  writeOwn(name: string, content: () => string): Promise<void> {
    return this.inOrder(() => this.replace(join(this.folder, ownFolder, name), content()));
  }
}
