export class ImperialwarModMgr {}
