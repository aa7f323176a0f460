export class CardModMgr {}
