import { readFile, realpath } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, sep } from 'node:path';
import { digestOf } from './digests.ts';
import type { Storage } from './storage.ts';
import { sizesIn, type WritableRoot } from './writableRoot.ts';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.css': 'text/css; charset=utf-8',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.mp3': 'audio/mpeg',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
};

/** The files that the page reads by address: what was installed, and what has come since. */
export class Program {
  /** Folders of the writable root in which the page looks for resources before the installed ones. */
  searchPaths: readonly string[] = [];

  private constructor(
    private readonly installed: string,
    private readonly root: WritableRoot,
    private readonly storage: Storage,
  ) {}

  static async open(folder: string, root: WritableRoot, storage: Storage): Promise<Program> {
    return new Program(await realpath(folder), root, storage);
  }

  sizes(): Promise<Record<string, number>> {
    return sizesIn(this.installed);
  }

  /** The program itself comes only from a whole, checked update; pictures and the like from wherever the page keeps them. */
  private foldersFor(path: string): readonly string[] {
    const updated = this.storage.values.HotUpdateStoragePath;
    if (path.startsWith('res/') && this.searchPaths.length) return this.searchPaths;
    return updated ? [updated] : [];
  }

  /** Answers with a file found along the search paths, or with "not found". */
  async serve(path: string, response: ServerResponse): Promise<void> {
    for (const folder of this.foldersFor(path)) {
      const bytes = await this.kept(join(folder, path).replaceAll('\\', '/')).catch(() => null);
      if (bytes) return send(path, bytes, response);
    }
    const place = await realpath(join(this.installed, path)).catch(() => '');
    send(path, place.startsWith(this.installed + sep) ? await read(place) : null, response);
  }

  /** Answers with a file of the writable folder. */
  async serveWritten(path: string, response: ServerResponse): Promise<void> {
    send(path, await this.kept(path), response);
  }

  /** A file of the writable folder as it came; one that has been damaged since is as good as missing. */
  private async kept(path: string): Promise<Uint8Array | null> {
    const place = await this.root.place(path);
    const digest = this.root.digestOf(place);
    const bytes = digest ? await read(place) : null;
    if (!bytes || digestOf(bytes) === digest) return bytes;
    if (!(await this.root.isDamaged(place))) return read(place);
    console.error(`${path} is damaged, and removed.`);
    const updated = this.storage.values.HotUpdateStoragePath;
    if (updated && path.startsWith(updated)) await this.forgetUpdate(updated);
    else await this.root.remove(path);
    return null;
  }

  /** A program with a hole in it would not fetch what it lacks: the installed one runs, and is updated anew. */
  private async forgetUpdate(folder: string): Promise<void> {
    await this.storage.set('HotUpdateStoragePath', null);
    await this.root.remove(folder);
  }
}

/** A folder, or what isn't there, has no content. */
const read = (place: string): Promise<Uint8Array | null> => readFile(place).catch(() => null);

function send(path: string, bytes: Uint8Array | null, response: ServerResponse): void {
  if (!bytes) {
    response.writeHead(404, { 'content-type': 'text/plain' }).end('not found');
    return;
  }
  response
    .writeHead(200, {
      'content-length': bytes.length,
      'content-type': types[extname(path)] ?? 'application/octet-stream',
      'x-content-type-options': 'nosniff',
      // After an update the same name holds another file.
      'cache-control': 'no-store',
    })
    .end(bytes);
}
