export class TopModMgr {}
