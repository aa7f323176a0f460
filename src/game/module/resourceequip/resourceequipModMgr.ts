export class ResourceequipModMgr {}
