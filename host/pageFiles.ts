import { readFile, realpath } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, sep } from 'node:path';
import { digestOf } from './digests.ts';
import type { Storage } from './storage.ts';
import { fileSizesIn, type WritableRoot } from './writableRoot.ts';

export const manifestFile = 'project.manifest';

const contentTypes: Record<string, string> = {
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

interface Manifest {
  version: string;
  files: Record<string, [size: number, digest: string]>;
}

/** Returns null if there is no manifest, or an unreadable one. */
function parseManifest(manifest: Uint8Array | null): Manifest | null {
  try {
    return JSON.parse(JSON.parse(String(manifest)).payload);
  } catch {
    return null;
  }
}

/** Returns the version that a program's manifest names. */
export const manifestVersion = (manifest: Uint8Array | null): string =>
  String(parseManifest(manifest)?.version ?? 'unknown version');

/** Serves the page's files over HTTP: the installed ones, and those that were downloaded since. */
export class PageFiles {
  /** Folders of the writable root in which the page looks for resources before the installed ones. */
  searchPaths: readonly string[] = [];

  private constructor(
    private readonly installedFolder: string,
    private readonly root: WritableRoot,
    private readonly storage: Storage,
  ) {}

  static async open(folder: string, root: WritableRoot, storage: Storage): Promise<PageFiles> {
    return new PageFiles(await realpath(folder), root, storage);
  }

  /**
   * Removes an update that can't be replaced by another, or doesn't belong to the installed client. Then the installed
   * page runs, and fetches the newest release. Called each time the game is opened anew, but not when a page reloads:
   * so a new update always gets its first load.
   */
  async removeUselessUpdate(): Promise<void> {
    const updateFolder = this.storage.values.HotUpdateStoragePath;
    const installed = parseManifest(await readOrNull(join(this.installedFolder, manifestFile)));
    const updated = parseManifest(await this.read(manifestFile));
    if (!updateFolder || !installed || !updated) return;
    // The page stores its version when it has read a signed update list, which is all that it needs to be replaced.
    const isProven = updated.version === this.storage.values.ProvenVersion;
    // Another client may have been installed since: a newer one, or one that lacks files which the update has not
    // replaced.
    const isNewer = updated.version.localeCompare(installed.version, 'en', { numeric: true }) > 0;
    const isComplete = Object.entries(updated.files).every(([path, [, digest]]) => {
      const updatedDigest = this.root.savedDigestOf(join(this.root.folder, updateFolder, path));
      return digest === (updatedDigest ?? installed.files[path]?.[1]);
    });
    if (isProven && isNewer && isComplete) return;
    // Only an error is also reported to the publisher. A page that fails at its first line can't report anything itself.
    const reason =
      isNewer && isComplete ? new Error('its page has never read an update list') : 'it belongs to another client';
    console.error(`The update ${updated.version} is removed:`, reason);
    await this.removeUpdate(updateFolder);
  }

  installedFileSizes(): Promise<Record<string, number>> {
    return fileSizesIn(this.installedFolder);
  }

  /** Code is read only from a complete, checked update; resources from all search paths. */
  private foldersFor(path: string): readonly string[] {
    const updateFolder = this.storage.values.HotUpdateStoragePath;
    if (path.startsWith('res/') && this.searchPaths.length) return this.searchPaths;
    return updateFolder ? [updateFolder] : [];
  }

  /** Finds a file along the search paths. */
  async read(path: string): Promise<Uint8Array | null> {
    for (const folder of this.foldersFor(path)) {
      const bytes = await this.readIntact(join(folder, path).replaceAll('\\', '/')).catch(() => null);
      if (bytes) return bytes;
    }
    const fullPath = await realpath(join(this.installedFolder, path)).catch(() => '');
    return fullPath.startsWith(this.installedFolder + sep) ? readOrNull(fullPath) : null;
  }

  /** Answers with a file found along the search paths, or with "not found". */
  async serve(path: string, response: ServerResponse): Promise<void> {
    sendFile(path, await this.read(path), response);
  }

  /** The version of the program that a page loads now. */
  async version(): Promise<string> {
    return manifestVersion(await this.read(manifestFile));
  }

  /** Answers with a file of the writable folder; with "not found" if a digest is given that it doesn't have. */
  async serveWrittenFile(path: string, digest: string, response: ServerResponse): Promise<void> {
    const bytes = await this.readIntact(path);
    const isWanted = !digest || digest === this.root.savedDigestOf(join(this.root.folder, path));
    sendFile(path, isWanted ? bytes : null, response);
  }

  /** Reads a file of the writable folder. Returns null if it is missing or damaged; a damaged one is removed. */
  private async readIntact(path: string): Promise<Uint8Array | null> {
    const fullPath = await this.root.resolvePath(path);
    const digest = this.root.savedDigestOf(fullPath);
    const bytes = digest ? await readOrNull(fullPath) : null;
    if (!bytes || digestOf(bytes) === digest) return bytes;
    if (!(await this.root.isDamaged(fullPath))) return readOrNull(fullPath);
    console.error(`${path} is damaged, and removed.`);
    const updateFolder = this.storage.values.HotUpdateStoragePath;
    if (updateFolder && path.startsWith(updateFolder)) await this.removeUpdate(updateFolder);
    else await this.root.remove(path);
    return null;
  }

  /**
   * An update that lacks a file would not fetch it again. So the installed program runs, and updates itself anew. That
   * holds after an error of the disk, too, since only the next start needs what is written here.
   */
  private async removeUpdate(folder: string): Promise<void> {
    const logFailure = (error: unknown) => console.error('The update could not be removed from the disk:', error);
    await this.storage.set('HotUpdateStoragePath', null).catch(logFailure);
    await this.root.remove(folder).catch(logFailure);
  }
}

/** Returns null for a folder or a missing file. */
const readOrNull = (path: string): Promise<Uint8Array | null> => readFile(path).catch(() => null);

function sendFile(path: string, bytes: Uint8Array | null, response: ServerResponse): void {
  if (!bytes) {
    response.writeHead(404, { 'content-type': 'text/plain' }).end('not found');
    return;
  }
  response
    .writeHead(200, {
      'content-length': bytes.length,
      'content-type': contentTypes[extname(path)] ?? 'application/octet-stream',
      'x-content-type-options': 'nosniff',
      // After an update the same name holds another file.
      'cache-control': 'no-store',
    })
    .end(bytes);
}
