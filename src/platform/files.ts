import { service } from './hostLink';
import { post } from './mailbox';

type Done = () => void;
type Fail = (reason: string) => void;

/** Sizes of the files in the writable folder and of those installed with the program. */
const written = new Map<string, number>();
const installed = new Map<string, number>();
const searchPaths: string[] = [];

const join = (folder: string, path: string) => (folder ? `${folder.replace(/\/+$/, '')}/${path}` : path);
const encoded = (path: string) => path.split('/').map(encodeURIComponent).join('/');

/** A path that stays where it is put; the host refuses the others too, but says so later. */
export const isInside = (path: string): boolean =>
  path !== '' && !/^\/|[\\:\0]/.test(path) && !path.split('/').some((part) => part === '..' || part === '.');

function forget(path: string): void {
  for (const file of written.keys()) if (file === path || file.startsWith(`${path}/`)) written.delete(file);
}

function report(work: Promise<unknown>, done?: Done, fail?: Fail): void {
  work.then(
    () => done && post(done),
    (error) => fail && post(() => fail(String(error.message))),
  );
}

/** The writable folder and the installed program, looked through in the order of the search paths. */
export const files = {
  open(own: Record<string, number>, program: Record<string, number>): void {
    for (const path in own) written.set(path, own[path]);
    for (const path in program) installed.set(path, program[path]);
  },

  /** Adds a folder of the writable root in which every path is looked for before the installed files. */
  addSearchPath(folder: string, front = false): void {
    const at = searchPaths.indexOf(folder);
    if (at >= 0) searchPaths.splice(at, 1);
    if (front) searchPaths.unshift(folder);
    else searchPaths.push(folder);
  },

  get searchPaths(): readonly string[] {
    return searchPaths;
  },

  /** In which folder of the writable root a path is found; '' for the installed one, null for nowhere. */
  folderOf(path: string): string | null {
    const folder = searchPaths.find((folder) => written.has(join(folder, path)));
    return folder ?? (installed.has(path) ? '' : null);
  },

  /** The address from which the page reads a file, whichever folder holds it. */
  urlOf(path: string): string {
    const folder = searchPaths.find((folder) => written.has(join(folder, path)));
    return folder === undefined ? `/${encoded(path)}` : `/-/files/${encoded(join(folder, path))}`;
  },

  exists: (path: string): boolean => files.size(path) >= 0,

  /** -1 for a file that isn't there. */
  size(path: string): number {
    for (const folder of searchPaths) {
      const size = written.get(join(folder, path));
      if (size !== undefined) return size;
    }
    return installed.get(path) ?? -1;
  },

  /** The size of a file of the writable folder itself, by its whole path there. */
  writtenSize: (path: string): number => written.get(path) ?? -1,

  /** Told by whatever has put a file there. */
  noteWritten: (path: string, size: number): void => void written.set(path, size),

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
    const work = service('PUT', 'file', { path }, content as BodyInit).then(async (response) => {
      written.set(path, await response.json());
    });
    report(work, done, fail);
  },

  remove(path: string, done?: Done, fail?: Fail): void {
    if (!isInside(path)) {
      post(() => fail?.(`${path} is outside the folder`));
      return;
    }
    forget(path);
    report(service('DELETE', 'file', { path }), done, fail);
  },

  /** Moves the files of one folder over those of another. */
  merge(from: string, into: string, done: Done, fail: Fail): void {
    service('POST', 'merge', { from, into })
      .then(async (response) => {
        const now = (await response.json()) as Record<string, number>;
        post(() => {
          written.clear();
          for (const path in now) written.set(path, now[path]);
          done();
        });
      })
      .catch((error) => post(() => fail(String(error.message))));
  },

  createFolder(path: string, done?: Done, fail?: Fail): void {
    report(service('PUT', 'folder', { path }), done, fail);
  },
};
