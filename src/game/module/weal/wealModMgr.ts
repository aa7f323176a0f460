export class WealModMgr {}
