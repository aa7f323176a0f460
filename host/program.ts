import { open, realpath, stat } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, sep } from 'node:path';
import { pipeline } from 'node:stream/promises';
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

  private async find(path: string): Promise<string | null> {
    for (const folder of this.foldersFor(path)) {
      const place = await this.root.place(join(folder, path).replaceAll('\\', '/')).catch(() => null);
      if (place && (await isFile(place))) return place;
    }
    const place = await realpath(join(this.installed, path)).catch(() => null);
    return place?.startsWith(this.installed + sep) && (await isFile(place)) ? place : null;
  }

  /** Answers with a file found along the search paths, or with "not found". */
  async serve(path: string, response: ServerResponse): Promise<void> {
    await send(await this.find(path), response);
  }

  /** Answers with a file of the writable folder. */
  async serveWritten(path: string, response: ServerResponse): Promise<void> {
    const place = await this.root.place(path);
    await send((await isFile(place)) ? place : null, response);
  }
}

const isFile = (place: string) =>
  stat(place).then(
    (found) => found.isFile(),
    () => false,
  );

async function send(place: string | null, response: ServerResponse): Promise<void> {
  if (!place) {
    response.writeHead(404, { 'content-type': 'text/plain' }).end('not found');
    return;
  }
  const file = await open(place);
  response.writeHead(200, {
    'content-length': (await file.stat()).size,
    'content-type': types[extname(place)] ?? 'application/octet-stream',
    'x-content-type-options': 'nosniff',
    // After an update the same name holds another file.
    'cache-control': 'no-store',
  });
  await pipeline(file.createReadStream(), response);
}
