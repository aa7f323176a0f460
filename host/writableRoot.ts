import { createReadStream, type ReadStream } from 'node:fs';
import { lstat, mkdir, readdir, readFile, realpath, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join, relative, resolve, sep } from 'node:path';

export class PathRefused extends Error {}

/** The one folder that the page may write in. No path leaves it, whatever it is made of, and it is never deleted. */
export class WritableRoot {
  private counter = 0;

  private constructor(readonly folder: string) {}

  static async open(folder: string): Promise<WritableRoot> {
    await mkdir(folder, { recursive: true });
    return new WritableRoot(await realpath(folder));
  }

  /** Where a path of the page's lies, or an exception. */
  async place(path: string): Promise<string> {
    const isPlain = path.length > 0 && path.length < 1024 && !/[\0\\:]/.test(path) && !path.startsWith('/');
    if (!isPlain || path.split('/').some((part) => part === '..')) throw new PathRefused(path);
    const place = resolve(this.folder, path);
    if (place === this.folder || !place.startsWith(this.folder + sep)) throw new PathRefused(path);
    // A link inside could still lead out, so each part that exists must be a plain file or folder.
    for (let part = place; part !== this.folder; part = dirname(part)) {
      const found = await lstat(part).catch(() => null);
      if (found?.isSymbolicLink()) throw new PathRefused(path);
    }
    return place;
  }

  /** Every file with its size. */
  async index(folder = this.folder, found: Record<string, number> = {}): Promise<Record<string, number>> {
    for (const entry of await readdir(folder, { withFileTypes: true })) {
      const path = join(folder, entry.name);
      if (entry.isDirectory()) await this.index(path, found);
      else if (entry.isFile() && !isUnfinished(entry.name))
        found[relative(this.folder, path).split(sep).join('/')] = (await lstat(path)).size;
    }
    return found;
  }

  async read(path: string): Promise<Buffer> {
    return readFile(await this.place(path));
  }

  async stream(path: string): Promise<{ size: number; body: ReadStream }> {
    const place = await this.place(path);
    const found = await lstat(place);
    if (!found.isFile()) throw new PathRefused(path);
    return { size: found.size, body: createReadStream(place) };
  }

  /** Whole or not at all: written beside and put in place when finished. */
  async write(path: string, fill: (unfinished: string) => Promise<void>): Promise<number> {
    const place = await this.place(path);
    const unfinished = join(dirname(place), `.${++this.counter}-${process.pid}${unfinishedEnd}`);
    await mkdir(dirname(place), { recursive: true });
    try {
      await fill(unfinished);
      await rename(unfinished, place);
    } finally {
      await rm(unfinished, { force: true });
    }
    return (await lstat(place)).size;
  }

  async writeBytes(path: string, bytes: Uint8Array | string): Promise<number> {
    return this.write(path, (unfinished) => writeFile(unfinished, bytes));
  }

  async createFolder(path: string): Promise<void> {
    await mkdir(await this.place(path), { recursive: true });
  }

  /** Puts the files of one folder into another, in place of those of the same names. */
  async merge(from: string, into: string): Promise<void> {
    const files = await this.index(await this.place(from));
    for (const path of Object.keys(files)) {
      const target = await this.place(`${into}${path.slice(from.length)}`);
      await mkdir(dirname(target), { recursive: true });
      await rename(await this.place(path), target);
    }
    await this.remove(from);
  }

  async remove(path: string): Promise<void> {
    await rm(await this.place(path), { recursive: true, force: true });
  }
}

const unfinishedEnd = '.part';
const isUnfinished = (name: string) => name.startsWith('.') && name.endsWith(unfinishedEnd);
