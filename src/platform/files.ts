import { ask } from './hostLink';
import { post } from './mailbox';

type Done = () => void;
type Fail = (reason: string) => void;

/** Sizes of the files in the writable folder and of those installed with the program. */
let written = new Map<string, number>();
let installed = new Map<string, number>();
const searchPaths: string[] = [];

/** Removes doubled and trailing slashes. */
const normalize = (path: string) => path.replace(/\/{2,}/g, '/').replace(/(.)\/$/, '$1');
const inFolder = (folder: string, path: string) => (folder ? `${folder}/${path}` : path);
const encoded = (path: string) => path.split('/').map(encodeURIComponent).join('/');

/** Whether a path stays inside its folder. The host refuses all others too, but answers later. */
export const isInside = (path: string): boolean =>
  path !== '' && !/^\/|[\\:\0]/.test(path) && !path.split('/').some((part) => part === '..' || part === '.');

function forget(path: string): void {
  written.delete(path);
  for (const file of written.keys()) if (file.startsWith(`${path}/`)) written.delete(file);
}

/** The writable folder and the installed program, looked through in the order of the search paths. */
export const files = {
  open(own: Record<string, number>, program: Record<string, number>): void {
    written = new Map(Object.entries(own));
    installed = new Map(Object.entries(program));
  },

  /** Adds a folder of the writable root in which every path is looked for before the installed files. */
  addSearchPath(folder: string, front = false): void {
    const path = normalize(folder);
    const at = searchPaths.indexOf(path);
    if (at >= 0) searchPaths.splice(at, 1);
    if (front) searchPaths.unshift(path);
    else searchPaths.push(path);
    ask('searchIn', [searchPaths], {});
  },

  get searchPaths(): readonly string[] {
    return searchPaths;
  },

  /** The path in the writable root at which a file is found; null if it isn't there, but perhaps installed. */
  resolve(path: string): string | null {
    for (const folder of searchPaths) {
      const place = normalize(inFolder(folder, path));
      if (written.has(place)) return place;
    }
    return null;
  },

  /** The address from which the page reads a file, whichever folder holds it. */
  urlOf(path: string): string {
    const place = files.resolve(path);
    return place === null ? `/${encoded(normalize(path))}` : `/-/files/${encoded(place)}`;
  },

  exists: (path: string): boolean => files.size(path) >= 0,

  /** -1 for a file that isn't there. */
  size(path: string): number {
    const place = files.resolve(path);
    return (place === null ? installed.get(normalize(path)) : written.get(place)) ?? -1;
  },

  /** The size of a file of the writable folder itself, by its whole path there. */
  writtenSize: (path: string): number => written.get(normalize(path)) ?? -1,

  /** Called by whatever has written a file there. */
  noteWritten: (path: string, size: number): void => void written.set(normalize(path), size),

  readBytes(path: string, done: (bytes: Uint8Array) => void, fail: Fail): void {
    if (!files.exists(path)) {
      post(() => fail(`${path} does not exist`));
      return;
    }
    fetch(files.urlOf(path))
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
    ask('write', [path], {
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
    const place = normalize(path);
    if (isInside(place)) forget(place);
    ask('remove', [place], {
      done: () => {
        // Also removes files whose writing was still under way at the first call.
        forget(place);
        done?.();
      },
      fail,
    });
  },

  removeFolder: (path: string, done?: Done, fail?: Fail): void => files.remove(path, done, fail),

  createFolder: (path: string, done?: Done, fail?: Fail): void => ask('createFolder', [path], { done, fail }),

  /** Puts the files of one folder over those of another: all of them, or none. */
  merge(from: string, into: string, done: Done, fail: Fail): void {
    ask('merge', [from, into], {
      done: (now) => {
        written = new Map(Object.entries(now));
        done();
      },
      fail,
    });
  },
};
