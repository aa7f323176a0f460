export class VipModMgr {}
