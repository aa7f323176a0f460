export class SelectgiftModMgr {}
