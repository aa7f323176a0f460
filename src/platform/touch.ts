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

interface Taker {
  node: Node;
  listener: TouchListener;
}

interface Held {
  touch: Touch;
  takers: Taker[];
}

const held = new Map<number, Held>();

/** Who may take a touch at that place, from the topmost down. */
function listenersAt(node: Node, x: number, y: number, found: Taker[]): Taker[] {
  if (!node.visible) return found;
  const { children, touchListeners } = node;
  const isOpen = node.letsThrough(x, y);
  let at = children.length - 1;
  if (isOpen) for (; at >= 0 && children[at].z >= 0; at--) listenersAt(children[at], x, y, found);
  for (let i = (touchListeners?.length ?? 0) - 1; i >= 0; i--) found.push({ node, listener: touchListeners![i] });
  if (isOpen) for (; at >= 0; at--) listenersAt(children[at], x, y, found);
  return found;
}

function tell({ listener }: Taker, phase: 'began' | 'moved' | 'ended' | 'cancelled', touch: Touch): boolean {
  try {
    return listener[phase]?.(touch) ?? false;
  } catch (error) {
    logError(`touch: ${(error as Error)?.stack ?? error}`);
    return false;
  }
}

/** One may close the screen of the next, whose touch is off then. */
function tellAll({ touch, takers }: Held, phase: 'moved' | 'ended' | 'cancelled'): void {
  for (const taker of [...takers])
    if (takers.includes(taker)) tell(taker, taker.node.running ? phase : 'cancelled', touch);
}

function letGo({ touch, takers }: Held, isGone: (taker: Taker) => boolean): void {
  for (const taker of takers.filter(isGone)) {
    takers.splice(takers.indexOf(taker), 1);
    tell(taker, 'cancelled', touch);
  }
}

/** The touches that are going on, and who has taken them. */
export const touches = {
  begin(root: Node, id: number, x: number, y: number): void {
    touches.cancel(id);
    const touch = { id, x, y, startX: x, startY: y, previousX: x, previousY: y };
    const takers: Taker[] = [];
    held.set(id, { touch, takers });
    for (const taker of listenersAt(root, x, y, [])) {
      if (!taker.node.running || !tell(taker, 'began', touch) || !taker.node.running) continue;
      takers.push(taker);
      if (taker.listener.swallow) return;
    }
  },

  move(id: number, x: number, y: number): void {
    const own = held.get(id);
    if (!own) return;
    const { touch } = own;
    touch.previousX = touch.x;
    touch.previousY = touch.y;
    touch.x = x;
    touch.y = y;
    tellAll(own, 'moved');
  },

  end(id: number, x: number, y: number): void {
    const own = held.get(id);
    if (!own) return;
    held.delete(id);
    own.touch.x = x;
    own.touch.y = y;
    tellAll(own, 'ended');
  },

  cancel(id: number): void {
    const own = held.get(id);
    if (!own) return;
    held.delete(id);
    tellAll(own, 'cancelled');
  },

  /** The touch belongs to that node alone from now on: a list that scrolls is no tap on what it holds. */
  claim(id: number, node: Node): void {
    const own = held.get(id);
    if (own) letGo(own, (taker) => taker.node !== node);
  },

  /** Who would be asked to take a touch there, from the topmost down. */
  under: (root: Node, x: number, y: number): readonly Taker[] => listenersAt(root, x, y, []),

  cancelAll(): void {
    for (const id of [...held.keys()]) touches.cancel(id);
  },

  /** A node that leaves the scene lets go of its touches. */
  leave(node: Node): void {
    for (const own of held.values()) letGo(own, (taker) => taker.node === node);
  },
};
