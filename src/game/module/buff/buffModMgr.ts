export class BuffModMgr {}
