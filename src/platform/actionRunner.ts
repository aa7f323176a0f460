import type { Action } from './action';
import { faultText, logError } from './log';
import type { Node } from './node';

/**
 * The nodes of the scene that do something. In a crowd most pictures change every few frames only, and to ask each of
 * them in each frame is most of the work: so beside every node stands the time at which it is due again.
 */
const nodes: (Node | null)[] = [];
let due = new Float64Array(64);
let seen = new Float64Array(64);
/** In seconds. */
let clock = 0;
/** Left by nodes that have stopped, until they are many enough to be worth a walk through all. */
let gaps = 0;

function longer(times: Float64Array): Float64Array<ArrayBuffer> {
  const copy = new Float64Array(times.length * 2);
  copy.set(times);
  return copy;
}

function add(node: Node): void {
  if (node.actingAt < 0) {
    node.actingAt = nodes.length;
    if (nodes.length === due.length) [due, seen] = [longer(due), longer(seen)];
    seen[nodes.length] = clock;
    nodes.push(node);
  }
  due[node.actingAt] = 0;
}

function remove(node: Node): void {
  if (node.actingAt < 0) return;
  nodes[node.actingAt] = null;
  due[node.actingAt] = Number.POSITIVE_INFINITY;
  node.actingAt = -1;
  gaps++;
}

/** Back in the scene it goes on where it was, so what has passed of its rest counts: nothing can come of that yet. */
function leave(node: Node): void {
  const at = node.actingAt;
  if (at >= 0 && due[at] > clock)
    for (const action of node.actions!) if (!action.isNew) action.advance(clock - seen[at]);
  remove(node);
}

function closeGaps(): void {
  let to = 0;
  for (let from = 0; from < nodes.length; from++) {
    const node = nodes[from];
    if (!node) continue;
    due[to] = due[from];
    seen[to] = seen[from];
    nodes[to] = node;
    node.actingAt = to++;
  }
  nodes.length = to;
  gaps = 0;
}

/** Tells for how long the node can be left alone. */
function stepNode(node: Node, dt: number): number {
  const list = node.actions!;
  let rest = Number.POSITIVE_INFINITY;
  for (let i = 0; i < list.length && node.running; ) {
    const action = list[i];
    // The frame in which a screen was built may have been long; its opening is to be seen from the beginning.
    const seconds = action.isNew ? 0 : dt;
    action.isNew = false;
    let left = 0;
    try {
      left = action.advance(seconds);
    } catch (error) {
      logError(`action of ${node.name || node.constructor.name}: ${faultText(error)}`);
    }
    // What ran may have stopped this one, or others before it.
    const at = list[i] === action ? i : list.indexOf(action);
    if (at >= 0 && left >= 0) {
      list.splice(at, 1);
      if (!list.length) remove(node);
    } else if (at >= 0) {
      i = at + 1;
      rest = Math.min(rest, action.rest);
    }
  }
  return rest;
}

/** Moves on what the nodes of the scene are doing. */
export const actions = {
  /** How many nodes do something, for those who look for leaks. */
  get size(): number {
    return nodes.length - gaps;
  },

  enter: add,
  exit: leave,

  run(node: Node, action: Action): void {
    node.actions ??= [];
    node.actions.push(action);
    if (node.running) add(node);
    action.isNew = true;
    action.start(node);
  },

  stop(node: Node, action: Action): void {
    const at = node.actions?.indexOf(action) ?? -1;
    if (at < 0) return;
    action.stop();
    node.actions!.splice(at, 1);
    if (!node.actions!.length) remove(node);
  },

  stopAll(node: Node): void {
    for (const action of node.actions!) action.stop();
    node.actions!.length = 0;
    remove(node);
  },

  step(dt: number): void {
    if (gaps > nodes.length / 8) closeGaps();
    const before = clock;
    clock += dt;
    for (let i = 0; i < nodes.length; i++) {
      if (due[i] > clock) continue;
      const node = nodes[i]!;
      // Differences of the clock are not quite the steps that it was made of.
      const seconds = seen[i] === before ? dt : clock - seen[i];
      seen[i] = clock;
      const rest = stepNode(node, seconds);
      if (nodes[i] === node) due[i] = clock + rest;
    }
  },
};
