export class DazzlingModMgr {}
