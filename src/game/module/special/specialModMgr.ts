export class SpecialModMgr {}
