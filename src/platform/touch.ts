import { faultOf, logError } from './log';
import type { Node } from './node';
import type { Point } from './point';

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
  /** Nobody can have meant it: it has only just come or changed. */
  isNew: boolean;
}

interface Held {
  root: Node;
  touch: Touch;
  takers: Taker[];
  /** When the finger came down. */
  began: number;
  /** It came down on something new: it taps nothing, but may still become a drag. */
  isEarly: boolean;
  /** It has become one, and ends without a tap. */
  isDrag: boolean;
}

/** In milliseconds: nobody answers sooner what he sees. */
export const glance = 300;
/** So much later he answers what he hasn't asked for: his finger may be on its way to something else. */
const startle = 500;
/** In points: who goes so far doesn't tap. */
const slop = 10;

const held = new Map<number, Held>();

/** What has changed since the last picture, and what it meant there. */
const changing = new Map<Node, unknown>();
const unasked = new WeakSet<Node>();

/** Not seen as it is now, or only since then. */
const isNewTo = (node: Node, since: number): boolean =>
  node.seenSince > since || !node.isDrawn || (changing.has(node) && changing.get(node) !== node.meaning);

/**
 * Who may take a touch at that place, from the topmost down. What has only just come or changed is new with all that is
 * in it; what has only just gone still keeps its place.
 */
function listenersAt(node: Node, x: number, y: number, since: number, found: Taker[], isWithin = false): Taker[] {
  const isNew = isWithin || isNewTo(node, since);
  if (!node.visible && (isWithin || !isNew)) return found;
  const { children, touchListeners } = node;
  const isOpen = node.letsThrough(x, y);
  let at = children.length - 1;
  if (isOpen) for (; at >= 0 && children[at].z >= 0; at--) listenersAt(children[at], x, y, since, found, isNew);
  for (let i = (touchListeners?.length ?? 0) - 1; i >= 0; i--)
    found.push({ node, listener: touchListeners![i], isNew });
  if (isOpen) for (; at >= 0; at--) listenersAt(children[at], x, y, since, found, isNew);
  return found;
}

const isShield = ({ node, isNew }: Taker, { x, y }: Point): boolean => isNew && node.running && node.covers(x, y);

function take(own: Held, since: number): void {
  const { root, touch, takers } = own;
  for (const taker of listenersAt(root, touch.x, touch.y, since, [])) {
    const { node, listener } = taker;
    own.isEarly = isShield(taker, touch);
    if (own.isEarly) return;
    // What lies above something new has taken the touch when it came down.
    if (takers.some((one) => one.listener === listener)) continue;
    if (taker.isNew || !node.running || !tell(taker, 'began', touch) || !node.running) continue;
    takers.push(taker);
    if (listener.swallow) return;
  }
}

/** Whom the finger still lies on: what has changed since it came down, or has come between, isn't what it pressed. */
function stillThere({ root, touch, began }: Held): Set<Node> {
  const there = new Set<Node>();
  for (const taker of listenersAt(root, touch.x, touch.y, began, [])) {
    if (isShield(taker, touch)) break;
    if (!taker.isNew) there.add(taker.node);
  }
  return there;
}

function tell({ listener }: Taker, phase: 'began' | 'moved' | 'ended' | 'cancelled', touch: Touch): boolean {
  try {
    return listener[phase]?.(touch) ?? false;
  } catch (error) {
    logError(`touch: ${faultOf(error)}`);
    return false;
  }
}

/** One may close the screen of the next, whose touch is off then. */
function tellAll({ touch, takers }: Held, phase: 'moved' | 'ended' | 'cancelled', there?: Set<Node>): void {
  for (const taker of [...takers]) {
    const { node } = taker;
    if (takers.includes(taker)) tell(taker, node.running && (!there || there.has(node)) ? phase : 'cancelled', touch);
  }
}

function letGo({ touch, takers }: Held, isGone: (taker: Taker) => boolean): void {
  for (const taker of takers.filter(isGone)) {
    takers.splice(takers.indexOf(taker), 1);
    tell(taker, 'cancelled', touch);
  }
}

/**
 * The touches that are going on, and who has taken them.
 *
 * A touch is meant for what one has seen. Whatever has just come, changed or gone is new, until it has been drawn and looked
 * at for a moment: a tap there reaches neither the new thing nor what lies below it.
 */
export const touches = {
  /** In milliseconds, as the page counts them. */
  now: (): number => performance.now(),

  /** `at` is when the finger came down, however late that is heard. */
  begin(root: Node, id: number, x: number, y: number, at: number = touches.now()): void {
    touches.cancel(id);
    const touch = { id, x, y, startX: x, startY: y, previousX: x, previousY: y };
    const own = { root, touch, takers: [], began: at, isEarly: false, isDrag: false };
    held.set(id, own);
    take(own, at - glance);
  },

  move(id: number, x: number, y: number): void {
    const own = held.get(id);
    if (!own) return;
    const { touch } = own;
    touch.previousX = touch.x;
    touch.previousY = touch.y;
    touch.x = x;
    touch.y = y;
    if (own.isEarly && Math.hypot(x - touch.startX, y - touch.startY) > slop) {
      own.isDrag = true;
      take(own, touches.now() - glance);
    }
    tellAll(own, 'moved');
  },

  end(id: number, x: number, y: number): void {
    const own = held.get(id);
    if (!own) return;
    held.delete(id);
    own.touch.x = x;
    own.touch.y = y;
    if (own.isDrag) tellAll(own, 'cancelled');
    else tellAll(own, 'ended', stillThere(own));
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
  under: (root: Node, x: number, y: number): readonly Taker[] => listenersAt(root, x, y, touches.now() - glance, []),

  /** Whether everything there has been seen for long enough to be meant, or meant again. */
  isSettled: (root: Node, x: number, y: number): boolean =>
    !touches
      .under(root, x, y)
      .some((taker) => isShield(taker, { x, y }) || (taker.node.meantUntil > touches.now() && taker.node.covers(x, y))),

  /** Something comes, goes or changes: until it has been seen for a moment, a touch there can't mean it. `before` is what it meant. */
  changes(node: Node, before?: unknown): void {
    if (!changing.has(node)) changing.set(node, before);
  },

  /** It comes by itself, over what he is about. */
  comesUnasked(node: Node): void {
    unasked.add(node);
  },

  /** A picture has been shown. */
  seen(now: number = touches.now()): void {
    for (const [node, before] of changing) {
      if (!node.isDrawn && !node.destroyed) continue;
      changing.delete(node);
      if (node.meaning !== before) node.seenSince = now + (unasked.delete(node) ? startle : 0);
    }
    // Who has dragged too early and holds still needn't stir again: what he means is there by now.
    for (const { isDrag, isEarly, touch } of [...held.values()])
      if (isDrag && isEarly) touches.move(touch.id, touch.x, touch.y);
  },

  /** Whether it, or what it is in, has only just come or changed. */
  isNew(node: Node): boolean {
    const since = touches.now() - glance;
    for (let around: Node | null = node; around; around = around.parent) if (isNewTo(around, since)) return true;
    return false;
  },

  cancelAll(): void {
    for (const id of [...held.keys()]) touches.cancel(id);
  },

  /** A node that leaves the scene lets go of its touches. */
  leave(node: Node): void {
    for (const own of held.values()) letGo(own, (taker) => taker.node === node);
  },
};
