import type { Node } from './node';

export interface KeyListener {
  down?(key: string): void;
  up?(key: string): void;
}

const listeners = new Map<Node, KeyListener[]>();

/** Keys by their usual names, and 'Back' for Escape and the phone's back key. Heard while the node is in the scene. */
export function onKey(node: Node, listener: KeyListener): () => void {
  const list = listeners.get(node) ?? [];
  list.push(listener);
  listeners.set(node, list);
  return () => {
    list.splice(list.indexOf(listener), 1);
    if (!list.length) listeners.delete(node);
  };
}

export function tellKey(phase: 'down' | 'up', key: string): void {
  for (const [node, list] of listeners) {
    if (node.destroyed) listeners.delete(node);
    else if (node.running) for (const listener of [...list]) listener[phase]?.(key);
  }
}
