export class FightModMgr {}
