import { post } from './callbackQueue';
import { callHost } from './hostLink';
import { fetchFile, webPage } from './webPage';

type Done = () => void;
type Fail = (reason: string) => void;

/** Sizes of the files in the writable folder and of those installed with the program. */
let writtenSizes = new Map<string, number>();
let installedSizes = new Map<string, number>();
/** The SHA-256 that copies in the writable folder must have, by their whole paths. */
const expectedDigests = new Map<string, string>();
const searchPaths: string[] = [];

/** Removes doubled and trailing slashes. */
const normalize = (path: string) => path.replace(/\/{2,}/g, '/').replace(/(.)\/$/, '$1');
const joinPath = (folder: string, path: string) => (folder ? `${folder}/${path}` : path);
const encodePath = (path: string) => path.split('/').map(encodeURIComponent).join('/');

/** Whether a path stays inside its folder. The host refuses all others too, but answers later. */
export const isInside = (path: string): boolean =>
  path !== '' && !/^\/|[\\:\0]/.test(path) && !path.split('/').some((part) => part === '..' || part === '.');

function forgetSizes(path: string): void {
  writtenSizes.delete(path);
  for (const file of writtenSizes.keys()) if (file.startsWith(`${path}/`)) writtenSizes.delete(file);
}

/** The writable folder and the installed program, looked through in the order of the search paths. */
export const files = {
  open(writable: Record<string, number>, program: Record<string, number>): void {
    writtenSizes = new Map(Object.entries(writable));
    installedSizes = new Map(Object.entries(program));
    expectedDigests.clear();
  },

  /** Adds a folder of the writable root in which every path is looked for before the installed files. */
  addSearchPath(folder: string, front = false): void {
    const path = normalize(folder);
    const index = searchPaths.indexOf(path);
    if (index >= 0) searchPaths.splice(index, 1);
    if (front) searchPaths.unshift(path);
    else searchPaths.push(path);
    callHost('searchIn', [searchPaths], {});
  },

  get searchPaths(): readonly string[] {
    return searchPaths;
  },

  /** The path in the writable root at which a file is found; null if it isn't there, but perhaps installed. */
  findWritten(path: string): string | null {
    for (const folder of searchPaths) {
      const fullPath = normalize(joinPath(folder, path));
      if (writtenSizes.has(fullPath)) return fullPath;
    }
    return null;
  },

  /** The address from which the page reads a file, whichever folder holds it. */
  urlOf(path: string): string {
    const writtenPath = files.findWritten(path);
    if (writtenPath === null) return webPage?.urlOfInstalled(path) ?? `/${encodePath(normalize(path))}`;
    const digest = expectedDigests.get(writtenPath);
    return webPage?.urlOfDownloaded(writtenPath) ?? `/-/files/${encodePath(writtenPath)}${digest ? `?${digest}` : ''}`;
  },

  exists: (path: string): boolean => files.size(path) >= 0,

  /** -1 for a file that isn't there. */
  size(path: string): number {
    const writtenPath = files.findWritten(path);
    return (writtenPath === null ? installedSizes.get(normalize(path)) : writtenSizes.get(writtenPath)) ?? -1;
  },

  /** The size of a file of the writable folder itself, by its whole path there. */
  writtenSize: (path: string): number => writtenSizes.get(normalize(path)) ?? -1,

  /** Called by whatever has written a file there. */
  noteWritten: (path: string, size: number): void => void writtenSizes.set(normalize(path), size),

  /**
   * Lets a file of the writable folder be read only with this content: another window of the game may run another
   * version, and have replaced it.
   */
  expectDigest: (path: string, digest: string): void => void expectedDigests.set(normalize(path), digest),

  readBytes(path: string, done: (bytes: Uint8Array) => void, fail: Fail): void {
    if (!files.exists(path)) {
      post(() => fail(`${path} does not exist`));
      return;
    }
    fetchFile(files.urlOf(path))
      .then(async (response) => {
        if (!response.ok) throw new Error(`${response.status} ${path}`);
        const bytes = new Uint8Array(await response.arrayBuffer());
        post(() => done(bytes));
      })
      .catch((error) => post(() => fail(String(error.message))));
  },

  /** A missing file reads as an empty text. */
  readText(path: string, done: (text: string) => void): void {
    files.readBytes(
      path,
      (bytes) => done(new TextDecoder().decode(bytes)),
      () => done(''),
    );
  },

  write(path: string, content: Uint8Array | string, done?: Done, fail?: Fail): void {
    callHost('write', [path], {
      content: typeof content === 'string' ? new TextEncoder().encode(content) : content,
      done: (size) => {
        files.noteWritten(path, size);
        done?.();
      },
      fail,
    });
  },

  /** Removes a file, or a folder with all that it holds; what isn't there counts as removed. */
  remove(path: string, done?: Done, fail?: Fail): void {
    const normalPath = normalize(path);
    if (isInside(normalPath)) forgetSizes(normalPath);
    callHost('remove', [normalPath], {
      done: () => {
        // Also removes files whose writing was still under way at the first call.
        forgetSizes(normalPath);
        done?.();
      },
      fail,
    });
  },

  removeFolder: (path: string, done?: Done, fail?: Fail): void => files.remove(path, done, fail),

  createFolder: (path: string, done?: Done, fail?: Fail): void => callHost('createFolder', [path], { done, fail }),

  /** Puts the files of one folder over those of another: all of them, or none. */
  merge(from: string, into: string, done: Done, fail: Fail): void {
    callHost('merge', [from, into], {
      done: (sizes) => {
        writtenSizes = new Map(Object.entries(sizes));
        done();
      },
      fail,
    });
  },
};
