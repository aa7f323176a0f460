export class NpcModMgr {}
