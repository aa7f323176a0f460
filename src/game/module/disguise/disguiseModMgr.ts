export class DisguiseModMgr {}
