export class KreedModMgr {}
