import { logError } from './log';
import type { Node } from './node';

interface Listener {
  call: (data: any) => void;
  node: Node | undefined;
}

const listeners = new Map<string, Listener[]>();

/** The marks of every frame, in their order. */
export const frameEvents = {
  beforeUpdate: 'beforeUpdate',
  afterUpdate: 'afterUpdate',
  afterVisit: 'afterVisit',
  afterDraw: 'afterDraw',
} as const;

/** Events by name. A listener with a node hears only while that node is in the running scene, and goes with it. */
export const events = {
  on(name: string | number, call: (data: any) => void, node?: Node): () => void {
    const key = String(name);
    const listener = { call, node };
    // A fresh list at each change: whoever is being called keeps walking the old one.
    listeners.set(key, [...(listeners.get(key) ?? []), listener]);
    return () => drop(key, (other) => other === listener);
  },

  emit(name: string | number, data?: unknown): void {
    const list = listeners.get(String(name));
    if (!list) return;
    for (const listener of list) {
      if (listener.node && (!listener.node.running || !listeners.get(String(name))?.includes(listener))) continue;
      try {
        listener.call(data);
      } catch (error) {
        logError(`event ${name}: ${(error as Error)?.stack ?? error}`);
      }
    }
  },

  offNode(node: Node): void {
    for (const key of listeners.keys()) drop(key, (listener) => listener.node === node);
  },

  /** How many listen, for those who look for leaks. */
  get size(): number {
    let count = 0;
    for (const list of listeners.values()) count += list.length;
    return count;
  },
};

function drop(key: string, which: (listener: Listener) => boolean): void {
  const list = listeners.get(key);
  if (!list?.some(which)) return;
  const rest = list.filter((listener) => !which(listener));
  if (rest.length) listeners.set(key, rest);
  else listeners.delete(key);
}
