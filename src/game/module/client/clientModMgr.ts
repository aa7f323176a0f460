export class ClientModMgr {}
