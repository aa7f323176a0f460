export class GemModMgr {}
