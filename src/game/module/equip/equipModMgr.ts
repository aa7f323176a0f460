export class EquipModMgr {}
