export class MarriageModMgr {}
