export class VacantModMgr {}
