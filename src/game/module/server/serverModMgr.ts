export class ServerModMgr {}
