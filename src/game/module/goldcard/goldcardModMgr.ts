export class GoldcardModMgr {}
