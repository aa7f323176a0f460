export class FightpowerModMgr {}
