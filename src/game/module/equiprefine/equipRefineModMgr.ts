export class EquipRefineModMgr {}
