import { callHost } from './hostLink';
import { logError } from './log';
import { browserStorage } from './webPage';

let values: Record<string, string> = Object.create(null);
let unsavedCount = 0;
let saveCallbacks: (() => void)[] = [];

function onSaved(): void {
  if (--unsavedCount) return;
  const callbacks = saveCallbacks;
  saveCallbacks = [];
  for (const callback of callbacks) callback();
}

const logStoreFailure = (key: string, reason: string): void => logError(`"${key}" could not be stored: ${reason}`);

function saveValue(key: string, value: string | null): void {
  unsavedCount++;
  callHost('store', [key, value], {
    done: onSaved,
    fail: (reason) => {
      logStoreFailure(key, reason);
      onSaved();
    },
  });
}

/** Texts of this window alone, since each window may have its own player. They outlast a reload, if the browser can. */
export const windowStorage = {
  getItem: (key: string): string | null => browserStorage('sessionStorage')?.getItem(key) ?? null,
  setItem(key: string, value: string): void {
    try {
      browserStorage('sessionStorage')?.setItem(key, value);
    } catch (error) {
      logStoreFailure(key, String(error));
    }
  },
};

/**
 * Small texts that the host keeps on the disk. Reading is immediate. Their keys are relied on by what is saved already,
 * and the host reads `HotUpdateStoragePath` and `ProvenVersion` itself.
 */
export const storage = {
  open(savedValues: Record<string, string>): void {
    values = Object.assign(Object.create(null), savedValues);
  },

  getItem: (key: string): string | null => values[key] ?? null,

  setItem(key: string, value: string): void {
    value = String(value);
    if (values[key] === value) return;
    values[key] = value;
    saveValue(key, value);
  },

  removeItem(key: string): void {
    if (!(key in values)) return;
    delete values[key];
    saveValue(key, null);
  },

  /** Calls back when everything is on the disk: before a restart, say. */
  flush(done: () => void): void {
    if (unsavedCount) saveCallbacks.push(done);
    else done();
  },
};
