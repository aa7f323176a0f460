export class ZonejianghuModMgr {}
