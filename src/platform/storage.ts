import { service } from './hostLink';
import { logError } from './log';

let values: Record<string, string> = Object.create(null);

let writing: Promise<unknown> = Promise.resolve();

const report = (error: unknown) => logError(`storage: ${(error as Error).message}`);

/** Small texts that outlast the page: read at once, written through. */
export const storage = {
  open(kept: Record<string, string>): void {
    values = Object.assign(Object.create(null), kept);
  },

  getItem: (key: string): string | null => values[key] ?? null,

  setItem(key: string, value: string): void {
    if (values[key] === value) return;
    values[key] = value;
    writing = service('PUT', 'storage', { key }, value).catch(report);
  },

  removeItem(key: string): void {
    if (!(key in values)) return;
    delete values[key];
    writing = service('DELETE', 'storage', { key }).catch(report);
  },

  /** Calls back when everything is written: before a restart, say. */
  flush: (done: () => void): void => void writing.then(done),
};
