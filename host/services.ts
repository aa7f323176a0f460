import type { HostServices } from '../src/platform/hostProtocol.ts';
import { download, request } from './outside.ts';
import type { Program } from './program.ts';
import type { Storage } from './storage.ts';
import type { WritableRoot } from './writableRoot.ts';

/** One question of a page's. */
export interface Question {
  content: Uint8Array;
  progress(received: number, total: number): void;
  /** Aborted when the page goes away. */
  stop: AbortController;
}

export type Services = {
  [Name in keyof HostServices]: (
    question: Question,
    ...args: Parameters<HostServices[Name]>
  ) => ReturnType<HostServices[Name]> | Promise<ReturnType<HostServices[Name]>>;
};

/** What a page may ask for, besides its files and connections. */
export const servicesOf = (root: WritableRoot, storage: Storage, program: Program): Services => ({
  store: (_, key, value) => storage.set(key, value),
  write: ({ content }, path) => root.writeBytes(path, content),
  remove: (_, path) => root.remove(path),
  createFolder: (_, path) => root.createFolder(path),
  merge: async (_, from, into) => {
    await root.merge(from, into);
    return root.index();
  },
  searchIn: (_, folders) => {
    program.searchPaths = folders;
  },
  request: (_, what) => request(what),
  download: ({ progress, stop }, what) => download(root, what, progress, stop),
});
