import type { Action } from './action';
import { reportFault } from './log';
import type { Node } from './node';

/**
 * Running nodes with actions. In a crowd most animations change only every few frames, and calling each of them in each
 * frame would be most of the work: so a node is skipped until its time in `dueAt`.
 */
const nodes: (Node | null)[] = [];
let dueAt = new Float64Array(64);
/** When each node was last stepped. */
let steppedAt = new Float64Array(64);
/** Seconds of all steps so far. */
let totalSeconds = 0;
/** Entries of `nodes` left empty by nodes without actions. They are removed together when there are many. */
let emptySlots = 0;

function copyWithDoubleLength(times: Float64Array): Float64Array<ArrayBuffer> {
  const copy = new Float64Array(times.length * 2);
  copy.set(times);
  return copy;
}

function addNode(node: Node): void {
  if (node.actionIndex < 0) {
    node.actionIndex = nodes.length;
    if (nodes.length === dueAt.length)
      [dueAt, steppedAt] = [copyWithDoubleLength(dueAt), copyWithDoubleLength(steppedAt)];
    steppedAt[nodes.length] = totalSeconds;
    nodes.push(node);
  }
  dueAt[node.actionIndex] = 0;
}

function removeNode(node: Node): void {
  if (node.actionIndex < 0) return;
  nodes[node.actionIndex] = null;
  dueAt[node.actionIndex] = Number.POSITIVE_INFINITY;
  node.actionIndex = -1;
  emptySlots++;
}

/** Catches up on skipped time before the node leaves the scene, so that its actions go on from there later. */
function catchUpAndRemove(node: Node): void {
  const index = node.actionIndex;
  if (index >= 0 && dueAt[index] > totalSeconds)
    for (const action of node.actions!) if (!action.isNew) action.advance(totalSeconds - steppedAt[index]);
  removeNode(node);
}

function removeEmptySlots(): void {
  let to = 0;
  for (let from = 0; from < nodes.length; from++) {
    const node = nodes[from];
    if (!node) continue;
    dueAt[to] = dueAt[from];
    steppedAt[to] = steppedAt[from];
    nodes[to] = node;
    node.actionIndex = to++;
  }
  nodes.length = to;
  emptySlots = 0;
}

/** Returns for how many seconds the node can be skipped. */
function stepNode(node: Node, dt: number): number {
  const list = node.actions!;
  let idleSeconds = Number.POSITIVE_INFINITY;
  for (let i = 0; i < list.length && node.running; ) {
    const action = list[i];
    // The frame that built a screen may have been long, and would skip the beginning of its opening animation.
    const seconds = action.isNew ? 0 : dt;
    action.isNew = false;
    let left = 0;
    try {
      left = action.advance(seconds);
    } catch (error) {
      reportFault(`action of ${node.name || node.constructor.name}`, error);
    }
    // The action may have stopped itself, or others before it in the list.
    const index = list[i] === action ? i : list.indexOf(action);
    if (index >= 0 && left >= 0) {
      list.splice(index, 1);
      if (!list.length) removeNode(node);
    } else if (index >= 0) {
      i = index + 1;
      idleSeconds = Math.min(idleSeconds, action.idleSeconds);
    }
  }
  return idleSeconds;
}

/** Runs the actions of all nodes in the running scene. */
export const actions = {
  /** Number of running nodes with actions, for tests of leaks. */
  get size(): number {
    return nodes.length - emptySlots;
  },

  enter: addNode,
  exit: catchUpAndRemove,

  run(node: Node, action: Action): void {
    node.actions ??= [];
    node.actions.push(action);
    if (node.running) addNode(node);
    action.isNew = true;
    action.start(node);
  },

  stop(node: Node, action: Action): void {
    const index = node.actions?.indexOf(action) ?? -1;
    if (index < 0) return;
    action.stop();
    node.actions!.splice(index, 1);
    if (!node.actions!.length) removeNode(node);
  },

  stopAll(node: Node): void {
    for (const action of node.actions!) action.stop();
    node.actions!.length = 0;
    removeNode(node);
  },

  step(dt: number): void {
    if (emptySlots > nodes.length / 8) removeEmptySlots();
    const before = totalSeconds;
    totalSeconds += dt;
    for (let i = 0; i < nodes.length; i++) {
      if (dueAt[i] > totalSeconds) continue;
      const node = nodes[i]!;
      // The difference would not be exactly `dt`, because of rounding.
      const seconds = steppedAt[i] === before ? dt : totalSeconds - steppedAt[i];
      steppedAt[i] = totalSeconds;
      const idleSeconds = stepNode(node, seconds);
      if (nodes[i] === node) dueAt[i] = totalSeconds + idleSeconds;
    }
  },
};
