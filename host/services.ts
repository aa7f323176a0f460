/*
 * Connects the calls that a page can make with the host's parts that carry them out. Most entries
 * only pass their arguments on to the writable folder, the storage or the network, and their
 * promise is the answer.
 */
import type { HostServices } from '../src/platform/hostProtocol.ts';
import { download, request } from './outside.ts';
import type { PageFiles } from './pageFiles.ts';
import type { Storage } from './storage.ts';
import type { WritableRoot } from './writableRoot.ts';

/** What a service gets with each call, besides its arguments. */
export interface CallContext {
  content: Uint8Array;
  progress(received: number, total: number): void;
  /** Aborted when the page has gone. */
  controller: AbortController;
}

/**
 * Derived from the protocol, so a service added there doesn't compile until it is implemented
 * here.
 */
export type Services = {
  [Name in keyof HostServices]: (
    context: CallContext,
    ...args: Parameters<HostServices[Name]>
  ) => ReturnType<HostServices[Name]> | Promise<ReturnType<HostServices[Name]>>;
};

/** The services that a page can call. */
export const createServices = (
  root: WritableRoot,
  storage: Storage,
  pageFiles: PageFiles,
  reportFault: (fault: string, isLogOnly: boolean) => void,
): Services => ({
  store: (_, key, value) => storage.set(key, value),
  write: ({ content }, path) => root.writeBytes(path, content),
  remove: (_, path) => root.remove(path),
  createFolder: (_, path) => root.createFolder(path),
  // The sizes are read only after the merge, so that they include the merged files.
  merge: async (_, from, into) => {
    await root.merge(from, into);
    return root.fileSizes();
  },
  searchIn: (_, folders) => {
    pageFiles.searchPaths = folders;
  },
  request: (_, what) => request(what),
  download: ({ progress, controller }, what) => download(root, what, progress, controller),
  // The page's values are unchecked at run time: only a real true counts as log only.
  report: (_, fault, isLogOnly) => reportFault(String(fault), isLogOnly === true),
});
