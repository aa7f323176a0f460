export class StoreModMgr {}
