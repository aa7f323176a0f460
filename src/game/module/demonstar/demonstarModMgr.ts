export class DemonstarModMgr {}
