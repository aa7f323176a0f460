export class RefiningModMgr {}
