export class RechargeModMgr {}
