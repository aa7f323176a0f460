import { logError } from './log';
import type { Node } from './node';

/** One finger, or the mouse's button, in points of the stage. */
export interface Touch {
  readonly id: number;
  x: number;
  y: number;
  startX: number;
  startY: number;
  previousX: number;
  previousY: number;
}

export interface TouchListener {
  /** Nobody beneath sees a touch that this listener has taken. */
  swallow: boolean;
  /** True takes the touch: only then do its further calls come. */
  began(touch: Touch): boolean;
  moved?(touch: Touch): void;
  ended?(touch: Touch): void;
  cancelled?(touch: Touch): void;
}

interface Held {
  touch: Touch;
  takers: { listener: TouchListener; node: Node }[];
}

const held = new Map<number, Held>();

function guarded(call: () => boolean | undefined): boolean {
  try {
    return call() ?? false;
  } catch (error) {
    logError(`touch: ${(error as Error)?.stack ?? error}`);
    return false;
  }
}

/** Offers a new touch to the nodes from the topmost down; tells whether somebody has swallowed it. */
function offer(node: Node, own: Held): boolean {
  if (!node.visible || node.destroyed) return false;
  const children = node.children;
  let at = children.length - 1;
  for (; at >= 0 && children[at].z >= 0; at--) if (offer(children[at], own)) return true;
  if (node.touchListeners)
    for (const listener of [...node.touchListeners].reverse()) {
      if (!guarded(() => listener.began(own.touch))) continue;
      own.takers.push({ listener, node });
      if (listener.swallow) return true;
    }
  for (at = Math.min(at, children.length - 1); at >= 0; at--) if (offer(children[at], own)) return true;
  return false;
}

export const touches = {
  begin(root: Node, id: number, x: number, y: number): void {
    touches.cancel(id);
    const own: Held = { touch: { id, x, y, startX: x, startY: y, previousX: x, previousY: y }, takers: [] };
    held.set(id, own);
    offer(root, own);
  },

  move(id: number, x: number, y: number): void {
    const own = held.get(id);
    if (!own) return;
    const { touch } = own;
    touch.previousX = touch.x;
    touch.previousY = touch.y;
    touch.x = x;
    touch.y = y;
    tell(own, 'moved');
  },

  end(id: number, x: number, y: number): void {
    const own = held.get(id);
    if (!own) return;
    held.delete(id);
    own.touch.x = x;
    own.touch.y = y;
    tell(own, 'ended');
  },

  cancel(id: number): void {
    const own = held.get(id);
    if (!own) return;
    held.delete(id);
    tell(own, 'cancelled');
  },

  cancelAll(): void {
    for (const id of [...held.keys()]) touches.cancel(id);
  },
};

/** A node that has left the scene meanwhile is told that its touch is off, once. */
function tell(own: Held, phase: 'moved' | 'ended' | 'cancelled'): void {
  for (const taker of [...own.takers]) {
    const isThere = taker.node.running && !taker.node.destroyed;
    if (!isThere) own.takers.splice(own.takers.indexOf(taker), 1);
    guarded(() => {
      if (isThere) taker.listener[phase]?.(own.touch);
      else taker.listener.cancelled?.(own.touch);
      return true;
    });
  }
}
