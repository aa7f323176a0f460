import { reportFault } from './log';
import type { Node } from './node';

export interface Listener {
  name: string;
  callback: (data: any) => void;
  isActive: boolean;
}

/** Active listeners by event. A list is replaced, never changed, so that a running `emit` isn't disturbed. */
const activeListeners = new Map<string, readonly Listener[]>();

function addListener(listener: Listener): void {
  listener.isActive = true;
  activeListeners.set(listener.name, [...(activeListeners.get(listener.name) ?? []), listener]);
}

function removeListener(listener: Listener): void {
  listener.isActive = false;
  const remainingListeners = activeListeners.get(listener.name)?.filter((other) => other !== listener);
  if (remainingListeners?.length) activeListeners.set(listener.name, remainingListeners);
  else activeListeners.delete(listener.name);
}

/** The events of every frame, in their order. */
export const frameEvents = {
  beforeUpdate: 'beforeUpdate',
  afterUpdate: 'afterUpdate',
  afterVisit: 'afterVisit',
  afterDraw: 'afterDraw',
} as const;

/** Events by name. A listener with a node is active only while the node is in the running scene, and ends with it. */
export const events = {
  /** Returns a function that removes the listener. */
  on(name: string | number, callback: (data: any) => void, node?: Node): () => void {
    const listener = { name: String(name), callback, isActive: false };
    if (node) node.listeners = [...(node.listeners ?? []), listener];
    if (!node || node.running) addListener(listener);
    return () => {
      if (node) node.listeners = node.listeners?.filter((other) => other !== listener) ?? null;
      removeListener(listener);
    };
  },

  emit(name: string | number, data?: unknown): void {
    const list = activeListeners.get(String(name));
    if (!list) return;
    for (const listener of list)
      try {
        // An earlier listener may have removed it.
        if (listener.isActive) listener.callback(data);
      } catch (error) {
        reportFault(`event ${name}`, error);
      }
  },

  offNode(node: Node): void {
    node.listeners?.forEach(removeListener);
    node.listeners = null;
  },

  enter: (listeners: readonly Listener[]): void => listeners.forEach(addListener),
  exit: (listeners: readonly Listener[]): void => listeners.forEach(removeListener),

  /** Number of active listeners by event, for tests of leaks. */
  get counts(): Record<string, number> {
    return Object.fromEntries([...activeListeners].map(([name, list]) => [name, list.length]));
  },

  /** Number of all active listeners. */
  get size(): number {
    let count = 0;
    for (const list of activeListeners.values()) count += list.length;
    return count;
  },
};
