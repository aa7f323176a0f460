export class VitalityModMgr {}
