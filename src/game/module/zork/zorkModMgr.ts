/**
 * An empty class: it holds no state and handles no messages.
 */
export class ZorkModMgr {}
