import type { Action } from './action';
import { logError } from './log';
import type { Node } from './node';

const acting = new Set<Node>();

/** Moves on what the nodes of the scene are doing. */
export const actions = {
  /** How many nodes do something, for those who look for leaks. */
  get size(): number {
    return acting.size;
  },

  enter: (node: Node): void => void acting.add(node),
  exit: (node: Node): void => void acting.delete(node),

  run(node: Node, action: Action): void {
    node.actions ??= [];
    node.actions.push(action);
    if (node.running) acting.add(node);
    action.isNew = true;
    action.start(node);
  },

  stop(node: Node, action: Action): void {
    const at = node.actions?.indexOf(action) ?? -1;
    if (at < 0) return;
    action.stop();
    node.actions!.splice(at, 1);
    if (!node.actions!.length) acting.delete(node);
  },

  stopAll(node: Node): void {
    for (const action of node.actions!) action.stop();
    node.actions!.length = 0;
    acting.delete(node);
  },

  step(dt: number): void {
    for (const node of acting) {
      const list = node.actions!;
      for (let i = 0; i < list.length && node.running; ) {
        const action = list[i];
        // The frame in which a screen was built may have been long; its opening is to be seen from the beginning.
        const seconds = action.isNew ? 0 : dt;
        action.isNew = false;
        let left = 0;
        try {
          left = action.advance(seconds);
        } catch (error) {
          logError(`action of ${node.name || node.constructor.name}: ${(error as Error)?.stack ?? error}`);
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
