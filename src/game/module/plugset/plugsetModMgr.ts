export class PlugsetModMgr {}
