import { faultText, logError } from './log';
import type { Node } from './node';

export interface Listener {
  name: string;
  call: (data: any) => void;
  isHearing: boolean;
}

/** By event, those who hear it now. A list is never changed: whoever walks the old one goes on undisturbed. */
const hearing = new Map<string, readonly Listener[]>();

function add(listener: Listener): void {
  listener.isHearing = true;
  hearing.set(listener.name, [...(hearing.get(listener.name) ?? []), listener]);
}

function remove(listener: Listener): void {
  listener.isHearing = false;
  const rest = hearing.get(listener.name)?.filter((other) => other !== listener);
  if (rest?.length) hearing.set(listener.name, rest);
  else hearing.delete(listener.name);
}

/** The marks of every frame, in their order. */
export const frameEvents = {
  beforeUpdate: 'beforeUpdate',
  afterUpdate: 'afterUpdate',
  afterVisit: 'afterVisit',
  afterDraw: 'afterDraw',
} as const;

/** Events by name. A listener with a node hears only while that node is in the running scene, and goes with it. */
export const events = {
  /** Gives the way to stop listening. */
  on(name: string | number, call: (data: any) => void, node?: Node): () => void {
    const listener = { name: String(name), call, isHearing: false };
    if (node) node.listeners = [...(node.listeners ?? []), listener];
    if (!node || node.running) add(listener);
    return () => {
      if (node) node.listeners = node.listeners?.filter((other) => other !== listener) ?? null;
      remove(listener);
    };
  },

  emit(name: string | number, data?: unknown): void {
    const list = hearing.get(String(name));
    if (!list) return;
    for (const listener of list)
      try {
        // Somebody before may have sent it away.
        if (listener.isHearing) listener.call(data);
      } catch (error) {
        logError(`event ${name}: ${faultText(error)}`);
      }
  },

  offNode(node: Node): void {
    node.listeners?.forEach(remove);
    node.listeners = null;
  },

  enter: (listeners: readonly Listener[]): void => listeners.forEach(add),
  exit: (listeners: readonly Listener[]): void => listeners.forEach(remove),

  /** How many hear each event now, for those who look for leaks. */
  get counts(): Record<string, number> {
    return Object.fromEntries([...hearing].map(([name, list]) => [name, list.length]));
  },

  /** How many hear something now. */
  get size(): number {
    let count = 0;
    for (const list of hearing.values()) count += list.length;
    return count;
  },
};
