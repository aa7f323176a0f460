export class OfflineresModMgr {}
