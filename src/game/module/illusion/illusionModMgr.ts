export class IllusionModMgr {}
