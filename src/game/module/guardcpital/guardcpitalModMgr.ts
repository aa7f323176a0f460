export class GuardcpitalModMgr {}
