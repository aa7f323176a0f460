export class ActiveMarkModMgr {}
