import { reportFault } from './log';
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
  /** True hides a touch that this listener has taken from the listeners below. */
  swallow: boolean;
  /** Returns true to take the touch. Only then are the other methods called for it. */
  began(touch: Touch): boolean;
  moved?(touch: Touch): void;
  ended?(touch: Touch): void;
  cancelled?(touch: Touch): void;
}

interface Target {
  node: Node;
  listener: TouchListener;
  /** The node has just appeared or changed, so the touch can't have been meant for it. */
  isNew: boolean;
}

interface ActiveTouch {
  root: Node;
  touch: Touch;
  /** The listeners that have taken it. */
  targets: Target[];
  /** When the finger came down. */
  beganAt: number;
  /** The finger came down on a new node: it taps nothing, but may still drag. */
  isEarly: boolean;
  /** An early touch that has become a drag, and ends without a tap. */
  isEarlyDrag: boolean;
}

/** A node must have been on screen this long, unchanged, before a touch on it counts. */
export const minSeenMs = 300;
/** Added where the node has appeared by itself: the finger may have been on its way to something else. */
const unexpectedExtraMs = 500;
/** In points. An early touch that moves farther becomes a drag. */
const minDragDistance = 10;

const activeTouches = new Map<number, ActiveTouch>();

/** Nodes changed since the last drawn frame, with their `touchState` in that frame. */
const changedNodes = new Map<Node, unknown>();
/** Nodes that appear or change by themselves, not through the player. */
const unexpectedNodes = new WeakSet<Node>();

/** Whether the node will appear once its pictures have loaded. A hidden node has nothing to wait for. */
const isAwaited = (node: Node): boolean => node.visible && !node.isDrawn;

/** Whether the node's current state wasn't on screen yet at `since`. */
const isNewSince = (node: Node, since: number): boolean =>
  node.seenSince > since || isAwaited(node) || (changedNodes.has(node) && changedNodes.get(node) !== node.touchState);

/**
 * The listeners that may take a touch at that point, from the topmost down. If a node is new, so is all that is in it.
 * A node that has just been hidden is still listed, since it blocks the touch.
 */
function listenersAt(node: Node, x: number, y: number, since: number, found: Target[], isInNewNode = false): Target[] {
  const { children, touchListeners } = node;
  // Most nodes only show something.
  if (!children.length && !touchListeners?.length) return found;
  const isNew = isInNewNode || isNewSince(node, since);
  if (!node.visible && (isInNewNode || !isNew)) return found;
  const showsChildren = node.showsChildrenAt(x, y);
  let at = children.length - 1;
  if (showsChildren) for (; at >= 0 && children[at].z >= 0; at--) listenersAt(children[at], x, y, since, found, isNew);
  for (let i = (touchListeners?.length ?? 0) - 1; i >= 0; i--)
    found.push({ node, listener: touchListeners![i], isNew });
  if (showsChildren) for (; at >= 0; at--) listenersAt(children[at], x, y, since, found, isNew);
  return found;
}

const blocksTouch = ({ node, isNew }: Target, { x, y }: Point): boolean => isNew && node.running && node.covers(x, y);

/** Offers a touch to the listeners under it until one swallows it, or a node that is new since `since` blocks it. */
function offerTouch(active: ActiveTouch, since: number): void {
  const { root, touch, targets } = active;
  for (const target of listenersAt(root, touch.x, touch.y, since, [])) {
    const { node, listener } = target;
    active.isEarly = blocksTouch(target, touch);
    if (active.isEarly) return;
    // An early touch that becomes a drag is offered again: the listeners above the new node have it already.
    if (targets.some((one) => one.listener === listener)) continue;
    if (target.isNew || !node.running || !notify(target, 'began', touch) || !node.running) continue;
    targets.push(target);
    if (listener.swallow) return;
  }
}

/** The nodes under the finger that have neither changed nor been covered since it came down. Only these are tapped. */
function unchangedNodesUnder({ root, touch, beganAt }: ActiveTouch): Set<Node> {
  const unchanged = new Set<Node>();
  for (const target of listenersAt(root, touch.x, touch.y, beganAt, [])) {
    if (blocksTouch(target, touch)) break;
    if (!target.isNew) unchanged.add(target.node);
  }
  return unchanged;
}

function notify({ listener }: Target, phase: 'began' | 'moved' | 'ended' | 'cancelled', touch: Touch): boolean {
  try {
    return listener[phase]?.(touch) ?? false;
  } catch (error) {
    reportFault('touch', error);
    return false;
  }
}

/** With `tappable`, the listeners of other nodes hear `cancelled` instead. */
function notifyAll(
  { touch, targets }: ActiveTouch,
  phase: 'moved' | 'ended' | 'cancelled',
  tappable?: Set<Node>,
): void {
  for (const target of [...targets]) {
    const { node } = target;
    // A listener may close the screen of the next one, which has been cancelled then.
    if (targets.includes(target))
      notify(target, node.running && (!tappable || tappable.has(node)) ? phase : 'cancelled', touch);
  }
}

function cancelFor({ touch, targets }: ActiveTouch, isCancelled: (target: Target) => boolean): void {
  for (const target of targets.filter(isCancelled)) {
    targets.splice(targets.indexOf(target), 1);
    notify(target, 'cancelled', touch);
  }
}

/**
 * The touches in progress, and the listeners that have taken them.
 *
 * A touch counts only for what the player has seen. A node that has just appeared, changed or gone is new until it has
 * been on screen for `minSeenMs`: a tap there reaches neither the node nor what lies below it.
 */
export const touches = {
  /** The page's clock, in milliseconds. Tests replace it. */
  now: (): number => performance.now(),

  /** `at` is when the finger came down, which may be long before the event is handled. */
  begin(root: Node, id: number, x: number, y: number, at: number = touches.now()): void {
    touches.cancel(id);
    const touch = { id, x, y, startX: x, startY: y, previousX: x, previousY: y };
    const active = { root, touch, targets: [], beganAt: at, isEarly: false, isEarlyDrag: false };
    activeTouches.set(id, active);
    offerTouch(active, at - minSeenMs);
  },

  move(id: number, x: number, y: number): void {
    const active = activeTouches.get(id);
    if (!active) return;
    const { touch } = active;
    touch.previousX = touch.x;
    touch.previousY = touch.y;
    touch.x = x;
    touch.y = y;
    if (active.isEarly && Math.hypot(x - touch.startX, y - touch.startY) > minDragDistance) {
      active.isEarlyDrag = true;
      offerTouch(active, touches.now() - minSeenMs);
    }
    notifyAll(active, 'moved');
  },

  end(id: number, x: number, y: number): void {
    const active = activeTouches.get(id);
    if (!active) return;
    activeTouches.delete(id);
    active.touch.x = x;
    active.touch.y = y;
    if (active.isEarlyDrag) notifyAll(active, 'cancelled');
    else notifyAll(active, 'ended', unchangedNodesUnder(active));
  },

  cancel(id: number): void {
    const active = activeTouches.get(id);
    if (!active) return;
    activeTouches.delete(id);
    notifyAll(active, 'cancelled');
  },

  /** Cancels the touch for all other nodes. A list does this when it scrolls, so that its rows aren't tapped. */
  claim(id: number, node: Node): void {
    const active = activeTouches.get(id);
    if (active) cancelFor(active, (target) => target.node !== node);
  },

  /** The listeners that would be offered a touch there, from the topmost down. */
  listenersUnder: (root: Node, x: number, y: number): readonly Target[] =>
    listenersAt(root, x, y, touches.now() - minSeenMs, []),

  /** Whether a tap there would count: nothing is new, and nothing still ignores repeated taps. */
  isSettled: (root: Node, x: number, y: number): boolean =>
    !touches
      .listenersUnder(root, x, y)
      .some(
        (target) =>
          blocksTouch(target, { x, y }) || (target.node.ignoresTapsUntil > touches.now() && target.node.covers(x, y)),
      ),

  /**
   * Makes a node new that appears, disappears or changes. `before` is its `touchState` until now: if it has that again
   * when the next frame is drawn, nothing has changed.
   */
  markChanged(node: Node, before?: unknown): void {
    if (!changedNodes.has(node)) changedNodes.set(node, before);
  },

  /** Called beside `markChanged` for a node that appears or changes by itself: it stays new for longer. */
  markUnexpected(node: Node): void {
    unexpectedNodes.add(node);
  },

  /** Whether a node that isn't drawn yet appears by itself. */
  isUnexpected: (node: Node): boolean => unexpectedNodes.has(node),

  /** Called after each drawn frame. */
  noteDrawnFrame(now: number = touches.now()): void {
    for (const [node, before] of changedNodes) {
      if (isAwaited(node) && !node.destroyed) {
        // It isn't on screen, so it will be new whatever its state was before.
        changedNodes.set(node, undefined);
        continue;
      }
      changedNodes.delete(node);
      const extraMs = unexpectedNodes.delete(node) ? unexpectedExtraMs : 0;
      if (node.touchState !== before) node.seenSince = now + extraMs;
    }
    // An early drag is offered again even if the finger rests: the node under it may have been seen long enough by now.
    for (const { isEarlyDrag, isEarly, touch } of [...activeTouches.values()])
      if (isEarlyDrag && isEarly) touches.move(touch.id, touch.x, touch.y);
  },

  /** Whether the node, or one around it, has just appeared or changed. */
  isNew(node: Node): boolean {
    const since = touches.now() - minSeenMs;
    for (let around: Node | null = node; around; around = around.parent) if (isNewSince(around, since)) return true;
    return false;
  },

  cancelAll(): void {
    for (const id of [...activeTouches.keys()]) touches.cancel(id);
  },

  /** Cancels the touches of a node that leaves the scene. */
  leave(node: Node): void {
    for (const active of activeTouches.values()) cancelFor(active, (target) => target.node === node);
  },
};
