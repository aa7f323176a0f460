export class CrossbfModMgr {}
