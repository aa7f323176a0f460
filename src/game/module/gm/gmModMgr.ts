export class GmModMgr {}
