export class StrongModMgr {}
