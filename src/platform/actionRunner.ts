import type { Action } from './action';
import { logError } from './log';
import type { Node } from './node';

const acting = new Set<Node>();

/** Moves on what the nodes are doing. A node outside the scene waits. */
export const actions = {
  get size(): number {
    return acting.size;
  },

  run(node: Node, action: Action): void {
    node.actions ??= [];
    node.actions.push(action);
    acting.add(node);
    action.start(node);
  },

  stop(node: Node, action: Action): void {
    const at = node.actions?.indexOf(action) ?? -1;
    if (at < 0) return;
    action.isStopped = true;
    node.actions!.splice(at, 1);
    if (!node.actions!.length) acting.delete(node);
  },

  stopAll(node: Node): void {
    for (const action of node.actions!) action.isStopped = true;
    node.actions!.length = 0;
    acting.delete(node);
  },

  step(dt: number): void {
    for (const node of acting) {
      if (!node.running) continue;
      const list = node.actions!;
      for (let i = 0; i < list.length; ) {
        const action = list[i];
        let left: number;
        try {
          left = action.advance(dt);
        } catch (error) {
          logError(`action of ${node.name || node.constructor.name}: ${(error as Error)?.stack ?? error}`);
          left = 0;
        }
        // What ran may have stopped this one, or others before it.
        const at = list[i] === action ? i : list.indexOf(action);
        if (at >= 0 && left >= 0) {
          list.splice(at, 1);
          if (!list.length) acting.delete(node);
        } else if (at >= 0) i = at + 1;
      }
    }
  },
};
