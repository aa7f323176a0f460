export class DazuoModMgr {}
