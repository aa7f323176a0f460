import { reportFault } from './log';
import type { Node } from './node';

const scheduled = new Set<Node>();

/** The nodes of the running scene whose `update` is called every frame. */
export const updates = {
  add: (node: Node): void => void scheduled.add(node),
  delete: (node: Node): void => void scheduled.delete(node),

  /** Number of these nodes, for tests of leaks. */
  get size(): number {
    return scheduled.size;
  },

  step(dt: number): void {
    for (const node of scheduled)
      try {
        node.update(dt);
      } catch (error) {
        reportFault(`update of ${node.name || node.constructor.name}`, error);
      }
  },
};
