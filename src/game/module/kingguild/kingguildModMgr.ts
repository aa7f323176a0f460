export class KingguildModMgr {}
