import { reportFault } from './log';
import type { Node } from './node';

const scheduledNodes = new Set<Node>();

/** The nodes of the running scene whose `update` is called every frame. */
export const updates = {
  add: (node: Node): void => void scheduledNodes.add(node),
  delete: (node: Node): void => void scheduledNodes.delete(node),

  /** Number of these nodes, for tests of leaks. */
  get size(): number {
    return scheduledNodes.size;
  },

  step(dt: number): void {
    for (const node of scheduledNodes)
      try {
        node.update(dt);
      } catch (error) {
        reportFault(`update of ${node.name || node.constructor.name}`, error);
      }
  },
};
