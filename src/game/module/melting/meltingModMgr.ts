export class MeltingModMgr {}
