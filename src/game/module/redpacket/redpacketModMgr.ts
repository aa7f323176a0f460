export class RedpacketModMgr {}
