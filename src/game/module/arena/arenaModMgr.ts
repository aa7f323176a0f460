export class ArenaModMgr {}
